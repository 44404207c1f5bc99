/*
 * Keeps the sign-ups for the seminar in memory and refuses an e-mail address that is already among
 * them.
 */
import { refusal } from '../server/answers';

interface Enrolment {
  readonly name: string | null;
  readonly email: string | null;
  readonly phone: string | null;
}

/** Who has signed up for the seminar, guests included. */
export class Enrolments {
  readonly all: Enrolment[] = [];

  add({ name, email, phone }: Enrolment): void {
    // Upper and lower case make no difference between two addresses.
    if (this.all.some((one) => one.email?.toLowerCase() === email?.toLowerCase())) {
      throw refusal('This address is already registered for the seminar');
    }
    this.all.push({ name, email, phone });
  }
}
