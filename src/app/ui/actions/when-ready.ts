import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { type Observable, defer, fromEvent, takeUntil } from 'rxjs';
import { CoreStoreService } from '@core/state/core-store.service';
import { injectOwnModal } from '../modal/own-modal';

/**
 * For a button that sends something. Before Ready a request would be dropped without an end, so it waits for this one
 * value. None comes once the client has left the screen, or its dialog has begun to close.
 */
export function injectReadyWhileShown(): Observable<unknown> {
  const { onceReady$ } = inject(CoreStoreService);
  const ownModal = injectOwnModal();
  const closing$ = defer(() => fromEvent(ownModal() ?? [], 'ionModalWillDismiss'));
  return onceReady$.pipe(takeUntil(closing$), takeUntilDestroyed());
}
