/*
 * Checks that decimal digits of several scripts become Latin ones, while characters such as ½ and
 * Ⅳ stay as typed.
 */
import { withLatinDigits } from './latin-digits';

it.each([
  ['Arabic', '١٢٣٤٥٦٧٨٩٠٫٥', '1234567890.5'],
  ['Persian', '۱۲۳۴۵۶۷۸۹۰٫۵', '1234567890.5'],
  ['Thai', '๑๒๓๔๕๖๗๘๙๐.๕', '1234567890.5'],
  ['Hindi', '१२३४५६७८९०', '1234567890'],
  ['wide', '１２３４５６７８９０', '1234567890'],
  ['Latin', 'DE 1,234.5 ½ Ⅳ', 'DE 1,234.5 ½ Ⅳ'],
])('reads %s digits', (_, typed, read) => {
  expect(withLatinDigits(typed)).toBe(read);
});
