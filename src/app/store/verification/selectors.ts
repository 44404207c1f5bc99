/*
 * Derives the progress of the identity check and a few personal settings from the verification
 * slice. The figures build on one array of steps, in which a map not yet loaded looks the same as
 * an empty one.
 */
import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { VerificationState } from './reducer';

const selectVerification = createFeatureSelector<VerificationState>('verificationState');

export const selectVerificationSteps = createSelector(selectVerification, (state) => state.steps);
export const selectPersonalInfo = createSelector(selectVerification, (state) => state.personalInfo);
export const selectSmsFactor = createSelector(selectPersonalInfo, (info) => info?.factors?.sms);

const selectStepList = createSelector(selectVerificationSteps, (steps) => [...(steps?.values() ?? [])]);

/** Nothing while there are no steps. */
export const selectVerificationStepsView = createSelector(selectStepList, (steps) =>
  steps.length
    ? {
        steps,
        metadata: {
          externalStepPending: steps.some(
            ({ provider, status }) => provider !== 'local' && status === 'pending',
          ),
        },
      }
    : undefined,
);

export const selectVerificationProgress = createSelector(selectStepList, (steps) => ({
  count: steps.filter(({ status }) => status === 'completed').length,
  totalCount: steps.length,
}));
/**
 * Without steps this compares 0 < 0 and is false, while 2 completed of 3 give true.
 */
export const selectHasIncompleteStep = createSelector(
  selectVerificationProgress,
  ({ count, totalCount }) => count < totalCount,
);
/**
 * True before the steps are loaded as well, since an undefined status differs from 'completed'.
 */
export const selectIdentityNotVerified = createSelector(
  selectVerificationSteps,
  (steps) => steps?.get('Identities')?.status !== 'completed',
);
