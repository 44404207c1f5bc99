import { type FactorType, SmsCheckResult } from '@core/rest/codes';
import { SMS_CODE, START_OVER_CODE, type Person } from '../users/people';

/** What waits for the code of a text message: one step a client, and a new one takes the place of the last. */
export class SmsSteps {
  private readonly waiting = new Map<Person, () => void>();

  /** Carries the step out at once for a client without the factor. Otherwise the answer names the factor. */
  hold<Data extends object>(person: Person, data: Data, step: () => void): Data & { factors?: FactorType[] } {
    if (!person.smsFactor) {
      step();
      return data;
    }
    this.waiting.set(person, step);
    return { ...data, factors: ['sms'] };
  }

  check(person: Person, code: string): SmsCheckResult {
    const step = this.waiting.get(person);
    if (!step || code === START_OVER_CODE) return SmsCheckResult.CodeExpired;
    if (code !== SMS_CODE) return SmsCheckResult.CodeWrong;
    this.waiting.delete(person);
    step();
    return SmsCheckResult.Success;
  }
}
