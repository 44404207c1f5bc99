/*
 * Pins the borders between the strength levels with sample passwords.
 */
import { getStrengthStatus } from './strength';
import { expect, it } from 'vitest';

// The padded samples mark the upper length: 30 characters are still medium, 31 are poor.
it.each([
  ['', undefined],
  ['Abcde1!', 'poor'],
  ['Abcdefg1ж', 'poor'],
  ['Ab1'.padEnd(31, 'c'), 'poor'],
  ['Ab1'.padEnd(30, 'c'), 'medium'],
  ['Abcdefg1! ', 'medium'],
  ['Abcdefg1!', 'strong'],
])('the password "%s" is %s', (password, strength) => {
  expect(getStrengthStatus(password)).toBe(strength);
});
