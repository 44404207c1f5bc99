/*
 * Scores a password by four rules and supplies a text for each. Rules, keys and scores are matched
 * by position, so a rule that moves must take its key along. The length limits and special
 * characters feed both checks and texts.
 */
import type { TranslateService } from '@ngx-translate/core';
import { type Observable, map } from 'rxjs';

export interface PasswordRule {
  passes(password: string): boolean;
  /** Whether a password has to pass it. */
  readonly counted: boolean;
}

const SPECIAL = '~!?@#$%^&*_-+()|.,';
const texts = { minLength: 8, maxLength: 30, specialchars: [...SPECIAL].join(' ') };
const keys = ['r0', 'r1', 'r2', 'r3'].map((rule) => `lk2.register.password-strength.rules.${rule}`);

/**
 * Without the u flag the dot counts UTF-16 units, so an emoji takes two, and it matches no line
 * break.
 */
const hasLength = new RegExp(`^.{${texts.minLength},${texts.maxLength}}$`);
const otherLetter = /(?![a-zA-Z])\p{L}/u;

export const passwordRuleList: readonly PasswordRule[] = [
  { passes: (password) => hasLength.test(password), counted: true },
  { passes: (password) => /[0-9]/.test(password), counted: true },
  {
    passes: (password) => /[a-z]/.test(password) && /[A-Z]/.test(password) && !otherLetter.test(password),
    counted: true,
  },
  {
    passes: (password) => {
      const others = password.match(/[^\p{L}0-9]/gu) ?? [];
      // `every` holds for an empty list, so the length test is what fails "Abcdefg1".
      return others.length > 0 && others.every((character) => SPECIAL.includes(character));
    },
    counted: false,
  },
];

/** Which rules the password passes, and how many of those that count. */
export function scorePassword(password: string, rules = passwordRuleList) {
  const scores = rules.map((rule) => rule.passes(password));
  return { scores, overall: rules.filter(({ counted }, i) => counted && scores[i]).length };
}

/** What each rule asks for, in the client's language. */
export const getPasswordRuleTexts = (translations: TranslateService): Observable<string[]> =>
  translations.stream(keys, texts).pipe(map((found) => keys.map((key) => String(found[key]))));
