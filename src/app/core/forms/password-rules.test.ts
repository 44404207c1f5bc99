/*
 * Scores sample passwords; each letter of the second column is one rule in list order. The fourth
 * rule isn't counted, which is why "yyyy" and "yyyn" both give 3.
 */
import { scorePassword } from './password-rules';

it.each([
  ['Abcdefg1', 'yyyn', 3],
  ['Abcdefg1!', 'yyyy', 3],
  ['Abcdefg1=', 'yyyn', 3],
  ['Abcdefg 1!', 'yyyn', 3],
  ['Abcdefg1ж', 'yynn', 2],
  ['Abcdefg1é!', 'yyny', 2],
  ['Abcdefgh٣', 'ynyn', 2],
  ['Abcdefg1!٣', 'yyyn', 3],
  ['Abcdef1', 'nyyn', 2],
  // the server counts the picture as two
  ['Abcde1😀', 'yyyn', 3],
  ['Abcdefg1'.padEnd(30, 'x'), 'yyyn', 3],
  ['Abcdefg1'.padEnd(31, 'x'), 'nyyn', 2],
  ['Abcd\nefg1', 'nyyn', 2],
  ['', 'nnnn', 0],
])('scores %j', (password, passed, overall) =>
  expect(scorePassword(password)).toEqual({ scores: [...passed].map((rule) => rule === 'y'), overall }),
);
