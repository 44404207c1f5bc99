export interface FieldProblem {
  readonly field: string;
  /** A translation key. */
  readonly message: string;
}
interface ValidationError {
  readonly details: readonly { readonly path: readonly string[]; readonly message: string }[];
}

const LONGEST = 254;
const name = /^[\p{L}\p{M}\p{N}!#$%&'*+/=?^_`{|}~-]+(\.[\p{L}\p{M}\p{N}!#$%&'*+/=?^_`{|}~-]+)*$/u;
const label = /^[\p{L}\p{N}]([\p{L}\p{M}\p{N}-]{0,61}[\p{L}\p{M}\p{N}])?$/u;

function isEmail(text: string): boolean {
  const at = text.lastIndexOf('@');
  const labels = text.slice(at + 1).split('.');
  return (
    text.length <= LONGEST &&
    at <= 64 &&
    name.test(text.slice(0, Math.max(at, 0))) &&
    labels.length > 1 &&
    labels.every((one) => label.test(one))
  );
}

/** The one rule for an e-mail address, wherever it is typed. Any top-level domain will do. */
export const emailSchema = {
  validate({ email }: { readonly email?: unknown }): { readonly error?: ValidationError } {
    if (typeof email === 'string' && isEmail(email)) return {};
    const problem = typeof email === 'string' && email ? 'wrong_email_format' : 'empty_email';
    return { error: { details: [{ path: ['email'], message: `error.lk.errors/${problem}` }] } };
  },
};

/** The key of what is wrong with an address, or null. */
export const emailFailure = (email: unknown): string | null =>
  emailSchema.validate({ email }).error?.details[0]?.message ?? null;

export const mapValidationErrors = ({ details }: ValidationError): FieldProblem[] =>
  details.map(({ path, message }) => ({ field: path.join('.'), message }));
