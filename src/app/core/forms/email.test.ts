/*
 * Sends an address through the schema and then the mapping, so one expectation covers both the
 * chosen key and the shape of the reported problem.
 */
import { emailSchema, mapValidationErrors } from './email';

const problemOf = (email: unknown) => {
  const { error } = emailSchema.validate({ email });
  return error && mapValidationErrors(error);
};

it.each(['a@b.co', 'Jörg.O’Neill+x@kundenservice.übersee.example'.replace('’', "'"), 'a_b@x-1.travel'])(
  'takes %s',
  (email) => expect(problemOf(email)).toBeUndefined(),
);

// The address with 65 letters is 74 long, well under 254; it fails because its @ is at index 65
// and 64 is the limit.
it.each([
  ['', 'empty_email'],
  [undefined, 'empty_email'],
  ['anna', 'wrong_email_format'],
  ['anna@home', 'wrong_email_format'],
  ['anna@home..com', 'wrong_email_format'],
  ['anna@-home.com', 'wrong_email_format'],
  ['.anna@home.com', 'wrong_email_format'],
  ['anna smith@home.com', 'wrong_email_format'],
  ['anna@home.com, bob@home.com', 'wrong_email_format'],
  ['<anna@home.com>', 'wrong_email_format'],
  [`${'a'.repeat(65)}@home.com`, 'wrong_email_format'],
])('refuses %j', (email, code) =>
  expect(problemOf(email)).toEqual([{ field: 'email', message: `error.lk.errors/${code}` }]),
);
