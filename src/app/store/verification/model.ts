/** One step of the identity check in the personal area. */
export interface VerificationStep {
  name: string;
  /** "local" steps are done in the app or by e-mail, the others with an outside service. */
  provider: string;
  status: string;
}

export interface PersonalInfo {
  first_name?: string;
  last_name?: string;
  email?: string;
  jurisdiction?: string;
  /** Whether a code by text message is asked for. */
  factors?: { sms?: boolean };
}
