/*
 * Pins down how typed text and single steps end up inside a setting's bounds. The cases cover
 * empty and non-numeric text, a decimal comma, overflow to infinity and steps that would cross a
 * bound.
 */
import { type NumberRules, readNumber, stepDown, stepUp } from './number-steps';

const whole: NumberRules = { inputType: 'integer', step: 1, min: 1, max: 150 };
const decimal = (step: number, min?: number, max?: number): NumberRules => ({
  inputType: 'decimal',
  step,
  min,
  max,
});

it.each([
  ['', whole, 1],
  ['2.6', whole, 3],
  ['200', whole, 150],
  ['-7', whole, 1],
  ['many', decimal(0.1), 0],
  ['0,125', decimal(0.01), 0.13],
  ['1e999', decimal(0.1, 0.5), 0.5],
])('reads "%s" as a setting can be', (text, rules, value) => {
  expect(readNumber(text, rules)).toBe(value);
});

// From 1.95 a step of 0.1 gives 2.05, over 2, so the value stays; from 0.15 it falls below 0.1 and
// stops there.
it.each([
  ['up', stepUp, 0.1, decimal(1, 0.1), 1],
  ['up', stepUp, 1.95, decimal(0.1, 0, 2), 1.95],
  ['up', stepUp, 150, whole, 150],
  ['down', stepDown, 1, decimal(1, 0.1), 0.1],
  ['down', stepDown, 0.15, decimal(0.1, 0.1), 0.1],
  ['down', stepDown, 0.3, decimal(0.1), 0.2],
  ['down', stepDown, 1, whole, 1],
] as const)('steps %s within the bounds: %#', (_, step, from, rules, to) => {
  expect(step(from, rules)).toBe(to);
});
