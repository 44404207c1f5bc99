/*
 * Checks the initials for full, missing and empty names.
 */
import { initialsOf } from './profile-card';

// `𠮷` takes two UTF-16 units, so picking by index would halve it.
it.each([
  ['alexandra', 'Bergström', 'aB'],
  ['Al', null, 'Al'],
  ['A', '', 'A'],
  [undefined, 'Berg', 'B'],
  ['𠮷子', '𠮷田', '𠮷𠮷'],
  [null, null, ''],
])('the initials of %s %s', (first, last, initials) => expect(initialsOf(first, last)).toBe(initials));
