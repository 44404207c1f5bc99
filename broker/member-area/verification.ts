/*
 * Describes the steps by which a client is verified and the state in which each of them begins.
 * `firstSteps` is the one list of them, and `completedSteps` derives from it what the clients get
 * whom `beginsVerified` knows by their e-mail address.
 */
import type { VerificationStatus } from '@core/rest/codes';
import type { VerificationStep as ClientStep } from '@core/rest/profile';

export interface VerificationStep extends ClientStep {
  status: VerificationStatus;
  title: string;
  description: string;
  button: string;
}

/**
 * A function and not a constant, so that each caller gets objects of its own: `Profile` changes
 * `status` in place, and shared steps would carry the progress of one client over to the next.
 */
export const firstSteps = (): VerificationStep[] => [
  {
    name: 'Email',
    provider: 'local',
    status: 'initial',
    title: 'E-mail address',
    description: 'Enter the code that we have sent you',
    button: 'Enter code',
  },
  {
    name: 'Questionnaire',
    provider: 'local',
    status: 'completed',
    title: 'Questionnaire',
    description: 'Your experience with trading',
    button: 'Answer',
  },
  {
    name: 'Identities',
    provider: 'sum_sub',
    status: 'initial',
    title: 'Identity',
    description: 'Have your passport or identity card at hand',
    button: 'Verify',
  },
  {
    name: 'Phone',
    provider: 'sum_sub',
    status: 'initial',
    title: 'Phone number',
    description: 'Confirm your phone number',
    button: 'Confirm',
  },
];

export const beginsVerified = ({ email }: { email: string }) =>
  ['funds@orvexa.test', 'member-sms@orvexa.test'].includes(email);

export const completedSteps = () =>
  firstSteps().map((step): VerificationStep => ({ ...step, status: 'completed' }));
