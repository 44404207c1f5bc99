import { inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { filter } from 'rxjs';
import { AppService } from '@core/app.service';
import { CoreStoreService } from '@core/state/core-store.service';
import { loadVerificationSteps } from '@store/verification/actions';

/** Loads the steps as a screen opens, and with each new connection: a review may have ended unheard meanwhile. */
export function refreshSteps(): void {
  const app = inject(AppService);
  const store = inject(Store);
  inject(CoreStoreService)
    .isReady$.pipe(
      // a client of the older area has no bearer, and the refusal would log him out
      filter(() => !!app.getOpenAPIToken()),
      takeUntilDestroyed(),
    )
    .subscribe(() => store.dispatch(loadVerificationSteps({ forced: true })));
}
