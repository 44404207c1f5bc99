import { type FactorType, SmsCheckResult } from '@core/rest/codes';
import { SMS_CODE, START_OVER_CODE } from '../users/people';
import type { Signature } from './operations';

/** What waits for the code of a text message: one step a login, and a new one takes the place of the last. */
export class SmsSteps {
  private readonly waiting = new Map<string, () => void>();

  /** Carries the step out at once for a client without the factor. Otherwise the answer names the factor. */
  hold<Data extends object>(
    { person, bearer }: Signature,
    data: Data,
    step: () => void,
  ): Data & { factors?: FactorType[] } {
    if (!person.smsFactor) {
      step();
      return data;
    }
    this.waiting.set(bearer, step);
    return { ...data, factors: ['sms'] };
  }

  check({ bearer }: Signature, code: string): SmsCheckResult {
    const step = this.waiting.get(bearer);
    if (!step || code === START_OVER_CODE) return SmsCheckResult.CodeExpired;
    if (code !== SMS_CODE) return SmsCheckResult.CodeWrong;
    this.waiting.delete(bearer);
    step();
    return SmsCheckResult.Success;
  }
}
