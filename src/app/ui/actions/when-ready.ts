import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { firstValueFrom } from 'rxjs';
import { CoreStoreService } from '@core/state/core-store.service';

/**
 * For a button that sends something. Before Ready a request would be dropped without an end, so its work waits for the
 * line, and is given up when the client leaves the screen.
 */
export function injectWhenReady(): (work: () => unknown) => Promise<void> {
  const ready$ = inject(CoreStoreService).isReady$.pipe(takeUntilDestroyed());
  return async (work) => {
    if (await firstValueFrom(ready$, { defaultValue: false })) await work();
  };
}
