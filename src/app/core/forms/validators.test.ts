/*
 * Tries two validators on texts with fitting and unfitting characters. Empty text and null must
 * pass: these validators don't make a field required.
 */
import { FormControl } from '@angular/forms';
import { agentIdValidator, latinOnlyValidator } from './validators';

// "ägent" fails because \w takes only ASCII letters, digits and the underscore.
it.each([
  {
    validator: latinOnlyValidator('fname'),
    good: ['Anna-Maria Smith', '', null],
    bad: ['José', 'Anna2', 'Анна', "O'Neill"],
    incorrect: 'components.register.fnameLatinValidation',
  },
  {
    validator: agentIdValidator(),
    good: ['agent_7.b-2', 'a b', '', null],
    bad: ['agent#7', 'ägent'],
    incorrect: 'components.account.agent_idValidation',
  },
])('says $incorrect of what has other characters', ({ validator, good, bad, incorrect }) => {
  for (const text of good) expect(validator(new FormControl(text))).toBeNull();
  for (const text of bad) expect(validator(new FormControl(text))).toEqual({ incorrect });
});
