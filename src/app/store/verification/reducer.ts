/*
 * Holds the steps of the identity check and the client's personal data in one slice, which
 * handlers replace instead of changing in place. A batch of steps builds the map anew, after which
 * single steps are put in by name from two sources that treat an unknown name differently.
 */
import { createReducer, on } from '@ngrx/store';
import { withItems } from '../maps';
import {
  addVerificationSteps,
  clearVerification,
  setPersonalInfo,
  setTwoFactorEnabled,
  updateVerificationStepByNtf,
  updateVerificationStepBySdk,
} from './actions';
import type { PersonalInfo, VerificationStep } from '@core/rest/profile';

export interface VerificationState {
  /** By name, in the server's order. */
  steps: ReadonlyMap<string, VerificationStep> | null;
  personalInfo: PersonalInfo | null;
}
const initial: VerificationState = { steps: null, personalInfo: null };

const nameOf = ({ name }: VerificationStep) => name;

export const verificationReducer = createReducer(
  initial,
  on(addVerificationSteps, (state, { items }) => ({ ...state, steps: withItems(new Map(), items, nameOf) })),
  on(updateVerificationStepBySdk, (state, { name, status }) => {
    // A status alone can't make a step, as its provider would be missing, so for an unknown name
    // the same state object is returned. A notification brings the whole step and may start the
    // map from null.
    const step = state.steps?.get(name);
    return step ? { ...state, steps: withItems(state.steps!, [{ ...step, status }], nameOf) } : state;
  }),
  on(updateVerificationStepByNtf, (state, { item }) => ({
    ...state,
    steps: withItems(state.steps ?? new Map(), [item], nameOf),
  })),
  on(setTwoFactorEnabled, ({ personalInfo, ...state }, { value }) => ({
    ...state,
    personalInfo: personalInfo && { ...personalInfo, factors: { ...personalInfo.factors, sms: value } },
  })),
  on(setPersonalInfo, (state, { payload }) => ({ ...state, personalInfo: payload })),
  on(clearVerification, () => initial),
);
