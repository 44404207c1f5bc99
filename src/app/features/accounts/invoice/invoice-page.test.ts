/*
 * Checks the invoice's text helpers without drawing a PDF: the line breaks of an address, the
 * payment reference and the choice of a font.
 */
import { type Deposit, fontFor, splitAddress, wordingOf } from './invoice-page';

describe('the invoice', () => {
  it.each([
    ['a', ['a']],
    ['a,b', ['a, b']],
    ['a, b, c', ['a, b,', 'c']],
    ['a, b, c, d', ['a, b,', 'c, d']],
    ['a, b, c, d, e', ['a, b,', 'c,', 'd, e']],
  ])('breaks the address "%s"', (address, lines) => expect(splitAddress(address)).toEqual(lines));

  // Looks at the last entry, so the reference must stay at the end of `box`. The address is given
  // because `splitAddress` needs a string; the other fields are irrelevant here.
  it('has the payment reference exactly as the bank wants it', () => {
    const details = { beneficiary_address: '', details: 'Deposit 77' } as Deposit['details'];
    expect(wordingOf(details, (key) => `[${key}]`).box.at(-1)).toMatch(/: Deposit 77$/);
  });

  it.each([
    ['Bergström', 'helvetica'],
    ['Łukasz Żółć', 'plex'],
    ['Фёдор', 'plex'],
    ['Әлия Məmmədova', 'plex'],
    ['Payeur\u202f:', 'plex'],
    ['王伟', undefined],
  ])('writes %s in %s', (name, font) => expect(fontFor(name)).toBe(font));
});
