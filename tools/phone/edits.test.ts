/*
 * Holds the edits to their contract: a first run changes the text, a second leaves it alone, and a
 * text without the place throws.
 */
import { type Edit, above, property, section, set } from './edits';

const list = '<dict>\n</dict>\n</plist>';

// In the first row both codes become 7, which the pattern still matches, so the second run finds
// its place again.
it.each<[string, Edit, string, string]>([
  ['set', set(/code \d+/, 'code 7'), 'code 1, code 2', 'code 7, code 7'],
  ['above', above(/b/, '  $1'), 'a\n  b\n', 'a\n  $1\n  b\n'],
  ['section', section('s', /<\/a>/, 'x'), '<a>\n</a>', '<a>\n<!-- s -->\nx\n<!-- end of s -->\n</a>'],
  ['property', property('K', 'v'), list, '<dict>\n\t<key>K</key>\n\t<string>v</string>\n</dict>\n</plist>'],
])('%s edits once, and refuses a template without its place', (_, edit, before, after) => {
  expect(edit(before)).toBe(after);
  expect(edit(after)).toBe(after);
  expect(() => edit('something else')).toThrow('There is no');
});

// Runs the new value over a text that already holds the old one.
it('a changed setting takes the place of the earlier one', () => {
  expect(property('K', 'new')(property('K', 'old')(list))).toBe(property('K', 'new')(list));
  expect(section('s', /<\/dict>/, 'new')(section('s', /<\/dict>/, 'old')(list))).not.toContain('old');
});
