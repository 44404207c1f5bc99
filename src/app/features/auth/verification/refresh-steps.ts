import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { AppService } from '@core/app.service';
import { loadVerificationSteps } from '@store/verification/actions';

/** Loads the steps as a screen opens. */
export function refreshSteps(): void {
  // a client of the older area has no bearer, and the refusal would log him out
  if (inject(AppService).getOpenAPIToken()) {
    inject(Store).dispatch(loadVerificationSteps({ forced: true }));
  }
}
