import { Refused } from './failure-words';

/** The server refused fields of a form: a message for each, by the field's name. */
export class FormFieldErrors extends Refused {
  constructor(readonly Errors: ReadonlyMap<string, string>) {
    super([...Errors.values()].join(' '));
  }
}

/** The server refused a form as a whole. */
export class GlobalError extends Refused {}
