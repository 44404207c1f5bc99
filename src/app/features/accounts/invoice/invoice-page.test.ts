import { fontFor, splitAddress } from './invoice-page';

describe('the invoice', () => {
  it.each([
    ['a', ['a']],
    ['a,b', ['a, b']],
    ['a, b, c', ['a, b,', 'c']],
    ['a, b, c, d', ['a, b,', 'c, d']],
    ['a, b, c, d, e', ['a, b,', 'c,', 'd, e']],
  ])('breaks the address "%s"', (address, lines) => expect(splitAddress(address)).toEqual(lines));

  it.each([
    ['Bergström', 'helvetica'],
    ['Łukasz Żółć', 'plex'],
    ['Фёдор', 'plex'],
    ['Әлия Məmmədova', 'plex'],
    ['Payeur\u202f:', 'plex'],
    ['王伟', undefined],
  ])('writes %s in %s', (name, font) => expect(fontFor(name)).toBe(font));
});
