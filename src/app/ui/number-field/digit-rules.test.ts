/*
 * Runs the rules for number fields through tables, without a page or a directive. Each row writes
 * the field as a string with its caret or selection marked, and `field` turns that into the value
 * and offsets the rules expect. The rows cover single keys, dictated text, deletions and pastes,
 * each under rules that differ from a plain base in just the fields that matter.
 */
import {
  type DigitRules,
  type FieldText,
  acceptsDeletion,
  acceptsInput,
  acceptsKey,
  cleanText,
} from './digit-rules';

/**
 * The base takes digits only, without sign, separator or limits. The changes are spread last, so
 * they win.
 */
const rules = (changes: Partial<DigitRules> = {}): DigitRules => ({
  decimal: false,
  decimalSeparator: '.',
  wholeDigitsLimit: undefined,
  decimalStep: undefined,
  allowNegatives: false,
  negativeSign: '-',
  min: -Infinity,
  max: Infinity,
  digitOnlyPattern: undefined,
  ...changes,
});
const price = rules({ decimal: true, decimalStep: 2 });
const signed = rules({ decimal: true, allowNegatives: true });

/** "12|34" has the caret after the 2, "1[23]4" has 23 selected. */
function field(text: string): FieldText {
  // The end is one less than the place of the closing bracket, because the opening one is taken
  // out before it. In "1[23]4" the brackets are at 1 and 4, which gives start 1 and end 3 in
  // "1234". A lone caret gives the same number twice.
  const start = text.search(/[|[]/);
  const end = text.includes(']') ? text.indexOf(']') - 1 : start;
  return { value: text.replace(/[|[\]]/g, ''), start, end };
}

it.each([
  // text, key, rules, accepted by the key and by the soft keyboard's input
  ['|', '7', rules(), true, true],
  ['1|', '.', rules(), false, false],
  ['1|', 'a', rules(), false, false],
  ['1|', ' ', rules(), false, false],
  ['|', '.', price, false, false],
  ['1|', '.', price, true, true],
  ['1|', ',', price, true, true],
  ['1.5|', '.', price, false, false],
  ['1[.5]', '.', price, true, true],
  ['1|234', '.', price, false, true],
  ['1|', '-', signed, false, false],
  ['|1', '-', signed, true, true],
  ['|-1', '-', signed, false, false],
  ['|', '-', rules(), false, false],
  ['|-1', '5', signed, true, false],
  ['|', '1', rules({ min: 5 }), false, true],
  ['1|', '5', rules({ min: 5, max: 20 }), true, true],
  ['2|', '1', rules({ max: 20 }), false, true],
  ['12|', '3', rules({ wholeDigitsLimit: 2 }), false, false],
  ['12.3|', '4', rules({ decimal: true, wholeDigitsLimit: 2 }), true, true],
  ['1|', '2', rules({ digitOnlyPattern: '^1?3*$' }), false, false],
])('in "%s" the key "%s" (%#)', (text, key, given, byKey, byInput) => {
  // The two checks may differ: with a maximum of 20, a 1 after the 2 would make 21, which the key
  // check refuses and the input check lets in. A 5 before "-1" goes the other way round.
  expect([acceptsKey(key, field(text), given), acceptsInput(key, field(text), given)]).toEqual([
    byKey,
    byInput,
  ]);
});

// Dictation brings a whole number in one go, so its decimals and separators are judged together
// with those already in the field.
it.each([
  ['|', '12,5', price, true],
  ['|', '12.345', price, false],
  ['1.5|', '2.5', price, false],
  ['|', '12.5', rules(), false],
])('into "%s" a dictated "%s" (%#)', (text, dictated, given, accepted) => {
  expect(acceptsInput(dictated, field(text), given)).toBe(accepted);
});

// At the end the 6 would make 1.456, with three decimals; at the start it makes 61.45, which still
// has two.
it('refuses a third digit after the separator as it goes in', () => {
  expect(acceptsInput('6', field('1.45|'), price)).toBe(false);
  expect(acceptsInput('6', field('|1.45'), price)).toBe(true);
});

// With at most 3 whole digits, losing the separator of "123.45" would leave 12345. A field that is
// over the limit already, such as "12345", may still be shortened.
it.each([
  ['123.|45', 'Backspace', false],
  ['123|.45', 'Delete', false],
  ['123.4[5]', 'Backspace', true],
  ['12345|', 'Backspace', true],
  ['1234.5|', 'Backspace', true],
] as const)('from "%s" %s may delete: %s', (text, key, accepted) => {
  expect(acceptsDeletion(key, field(text), rules({ decimal: true, wholeDigitsLimit: 3 }))).toBe(accepted);
});

// The last column is the text that goes in, not the resulting value: "2.5" pasted after "1.5"
// loses its separator and leaves 1.525. A lone comma counts as a decimal separator, so "1,234" is
// refused with two decimals but becomes 1.234 with three. Separators that group thousands are
// dropped. With a length of 6, "1234" has room for two more characters, hence '56'.
it.each([
  ['|', '1a2.3', rules(), 0, '123'],
  ['|', ' 1 234,5 ', price, 0, '1234.5'],
  ['|', '1,234', price, 0, ''],
  ['|', '1,234', rules({ decimal: true, decimalStep: 3 }), 0, '1.234'],
  ['1.5|', '2.5', price, 0, '25'],
  ['[1.5]', '2.5', price, 0, '2.5'],
  ['-1|', '-5', signed, 0, '5'],
  ['|-1', '5', signed, 0, ''],
  ['|', '1,234,567.89', price, 0, '1234567.89'],
  ['|', '1.234,5', price, 0, '1234.5'],
  ['|', '1.234.567', price, 0, '1234567'],
  ['[-]1', '-5', signed, 0, '-5'],
  ['1234|', '567890', rules(), 6, '56'],
  ['[123456]', '789', rules(), 6, ''],
])('into "%s" pasting "%s" (%#)', (text, pasted, given, maxLength, inserted) => {
  expect(cleanText(pasted, field(text), given, maxLength)).toBe(inserted);
});
