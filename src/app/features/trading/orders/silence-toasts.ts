import { DestroyRef, inject } from '@angular/core';
import { Capacitor } from '@capacitor/core';
import { ToastService } from '@ui/toast/toast.service';

/** For whatever tells of its own orders: a phone has no room for a toast beside it. */
export function silenceToasts(): void {
  if (!Capacitor.isNativePlatform()) return;
  const toasts = inject(ToastService);
  toasts.SilentToast = true;
  inject(DestroyRef).onDestroy(() => (toasts.SilentToast = false));
}
