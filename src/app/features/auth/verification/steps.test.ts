/*
 * Checks when a step is open, which icon the centre shows for it, and which step is started first.
 */
import { stepActionable, nextOutsideStep, centreIcon } from './steps';
import { expect, it } from 'vitest';

// The two `failed` rows differ only in the review: without one the step is open, with one it is
// locked and the lock replaces the danger icon.
it.each([
  ['local', 'initial', true, true, 'kyc-proceed'],
  ['sum_sub', 'filling', false, true, 'kyc-proceed'],
  ['sum_sub', 'failed', false, true, 'danger'],
  ['sum_sub', 'failed', true, false, 'lock'],
  ['sum_sub', 'pending', true, false, 'pending'],
  ['sum_sub', 'completed', false, false, 'verification-approved'],
] as const)(
  'a %s step that is %s, with a review under way: %s',
  (provider, status, externalStepPending, isOpen, icon) => {
    const step = { name: 'Phone', provider, status };
    expect(stepActionable(step, { externalStepPending })).toBe(isOpen);
    expect(centreIcon(step, { externalStepPending }).src).toContain(icon);
  },
);

it('starts a failed step before an untouched one', () => {
  // The failed step stands second, so picking by order alone would fail.
  const steps = (['initial', 'failed'] as const).map((status) => ({
    name: status,
    provider: 'sum_sub' as const,
    status,
  }));
  expect(nextOutsideStep(steps)?.name).toBe('failed');
});
