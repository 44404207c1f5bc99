import { fill } from '@core/codec/record';
import { ErrorPayload } from '@core/errors/command-error';
import { ResultCode } from '@core/errors/result-code';
import { Refusal } from '../server/answers';

interface Enrolment {
  readonly name: string | null;
  readonly email: string | null;
  readonly phone: string | null;
}

/** Who has signed up for the seminar, guests included. */
export class Enrolments {
  readonly all: Enrolment[] = [];

  add({ name, email, phone }: Enrolment): void {
    if (this.all.some((one) => one.email?.toLowerCase() === email?.toLowerCase())) {
      const message = 'This address is already registered for the seminar';
      throw new Refusal(ResultCode.ERR_ERROR_PARAM, fill(ErrorPayload, { message }));
    }
    this.all.push({ name, email, phone });
  }
}
