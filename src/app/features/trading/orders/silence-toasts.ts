import { DestroyRef, inject } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { ToastService } from '@ui/toast/toast.service';

/** For whatever tells of its own orders: a phone has no room for a toast beside it. Gives what ends it early. */
export function silenceToasts(): () => void {
  if (!Capacitor.isNativePlatform()) return () => {};
  const toasts = inject(ToastService);
  const end = () => (toasts.SilentToast = false);
  toasts.SilentToast = true;
  inject(DestroyRef).onDestroy(end);
  return end;
}
