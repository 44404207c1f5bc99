import { createAction, props } from '@ngrx/store';
import type { PersonalInfo, VerificationStep } from '@core/rest/profile';

/** Loads them when there are none yet; `forced` loads them anyway. */
export const loadVerificationSteps = createAction(
  '[lk2] load verification steps',
  props<{ forced?: boolean }>(),
);
export const addVerificationSteps = createAction(
  '[lk2] add verification steps',
  props<{ items: readonly VerificationStep[] }>(),
);
/** For a provider's own word on a step. The app waits for the server's, which comes by the next one. */
export const updateVerificationStepBySdk = createAction(
  '[lk2] update verification step status by sdk',
  props<Pick<VerificationStep, 'name' | 'status'>>(),
);
export const updateVerificationStepByNtf = createAction(
  '[lk2] update verification step status by server ntf',
  props<{ item: VerificationStep }>(),
);
export const setTwoFactorEnabled = createAction('[openapi] set 2fa enabled', props<{ value: boolean }>());
export const setPersonalInfo = createAction('[lk2] set personal info', props<{ payload: PersonalInfo }>());
export const clearVerification = createAction('[lk2] clear verification');
