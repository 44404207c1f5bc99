/*
 * Pins down how typed text becomes a value and a shown text, which amounts each rule lets through,
 * and where the caret lands after regrouping.
 */
import { caretIn, depositRule, isAllowed, typeAmount, withdrawRule } from './amount';

/**
 * White space of whatever kind becomes an ordinary blank, so the expected texts can be typed
 * plainly. A refused keystroke stays undefined.
 */
const blanks = (text?: string) => text?.replace(/\s/g, ' ');

describe('an amount', () => {
  it.each([
    ['1000', '1 000', '1 000'],
    ['1 000.', '1 000', '1 000.'],
    ['100.0', '100', '100.0'],
    ['1234.56', '1 234.56', '1 234.56'],
    ['1 234,5', '1 234.5', '1 234.5'],
    ['١٢٣٤٫٥', '1 234.5', '1 234.5'],
    ['1,234', '1,234', '1,234'],
    ['1,234.50', '1,234.50', '1,234.50'],
    ['12345678901', undefined, undefined],
  ])('typed as "%s" is %s and shows as %s', (raw, value, shown) => {
    const typed = typeAmount(raw, withdrawRule);
    expect([blanks(typed?.value), blanks(typed?.shown)]).toEqual([value, shown]);
  });

  it.each([
    ['9', false, false],
    ['10', true, false],
    ['10\u00a0000', true, true],
    ['10 001', false, true],
    ['30.55', false, true],
    ['30.555', false, false],
    ['50,5', false, false],
  ])('of %s can be deposited: %s, withdrawn: %s', (text, ...allowed) => {
    expect([isAllowed(text, depositRule), isAllowed(text, withdrawRule)]).toEqual(allowed);
  });

  it('keeps the caret behind the digit that was typed', () => {
    // Three digits stand behind the caret in "1 9234", and place 2 is the first in "19 234" with
    // three behind it.
    expect(caretIn('19 234', '1 9234', 3)).toBe(2);
    expect(caretIn('1 000', '1000', 4)).toBe(5);
  });
});
