/*
 * Decides from a step's provider and status, and from whether a review is under way, what can be
 * done with it and how it is shown. `stepNeedsAction` is the base on which locking, opening and
 * the choice of the next step are built. The icons for the centre take the lock into account,
 * while those for the prompt go by status and name alone.
 */
import type { VerificationStatus } from '@core/rest/codes';
import type { VerificationStep } from '@core/rest/profile';

interface Metadata {
  readonly externalStepPending: boolean;
}
type Step = Pick<VerificationStep, 'name' | 'provider' | 'status'>;

export const stepNeedsAction = ({ status }: Step): boolean =>
  status === 'initial' || status === 'filling' || status === 'failed';

/** The identity service reviews one step at a time. */
export const stepLocked = (step: Step, { externalStepPending }: Metadata): boolean =>
  stepNeedsAction(step) && step.provider !== 'local' && externalStepPending;

/**
 * A step that needs action is either locked or actionable. During a review, a `filling` step of
 * `sum_sub` is locked, while a local one stays open.
 */
export const stepActionable = (step: Step, metadata: Metadata): boolean =>
  stepNeedsAction(step) && !stepLocked(step, metadata);

/** What has failed is done again first. */
export function nextOutsideStep(steps: readonly Step[]): Step | undefined {
  // Takes no account of a review under way, so a caller has to check that first, as `startKyc`
  // does. Without an open step the result is undefined.
  const open = steps.filter((step) => step.provider === 'sum_sub' && stepNeedsAction(step));
  return open.find(({ status }) => status === 'failed') ?? open[0];
}

const icon = (name: string, color = 'text-primary') => ({ src: `assets/icons/${name}.svg`, color });
/**
 * `statusText` reads this table too: a status added here also needs a text under
 * `lk2.verification.status`.
 */
const statusIcons: Partial<Record<VerificationStatus, ReturnType<typeof icon>>> = {
  pending: icon('pending', 'text-medium'),
  completed: icon('verification-approved', 'text-success'),
  failed: icon('danger', 'text-danger'),
};
const stepIcons: Partial<Record<string, string>> = {
  Email: 'envelope',
  Questionnaire: 'icon_list',
  Phone: 'icon_phone',
};

/**
 * The lock is tested first; otherwise a failed step would show its danger icon while it can't be
 * opened.
 */
export const centreIcon = (step: Step, metadata: Metadata) =>
  stepLocked(step, metadata)
    ? icon('lock', 'text-medium')
    : (statusIcons[step.status] ?? icon('kyc-proceed'));

/** The key of what an icon says, for those who can't see it. A step that is open has its button instead. */
export const statusText = (step: Step, metadata: Metadata): string | undefined =>
  stepLocked(step, metadata)
    ? 'lk2.verification.status.locked'
    : statusIcons[step.status] && `lk2.verification.status.${step.status}`;

/**
 * The status wins over the step's own icon: Phone at `initial` shows `icon_phone`, but at `failed`
 * it shows `danger`. A name without an entry gets `icon_members`.
 */
export const promptIcon = ({ name, status }: Step) =>
  statusIcons[status] ?? icon(stepIcons[name] ?? 'icon_members');
