import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { AppService } from '@core/app.service';
import { loadVerificationSteps } from '@store/verification/actions';

/** A client of the older area has no bearer: the request would be refused, and that would log him out. */
export function refreshSteps(): void {
  if (inject(AppService).getOpenAPIToken()) inject(Store).dispatch(loadVerificationSteps({ forced: true }));
}
