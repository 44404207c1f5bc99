/** The server refused fields of a form: a message for each, by the field's name. */
export class FormFieldErrors extends Error {
  constructor(readonly Errors: ReadonlyMap<string, string>) {
    super();
  }
}

/** The server refused a form as a whole. */
export class GlobalError extends Error {}
