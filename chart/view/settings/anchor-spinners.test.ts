// @vitest-environment jsdom
import { timeText } from '../../ground/format/time-text';
import { DialogPanel } from '../kit/dialog-panel';
import type { SpinnerBase } from '../kit/spinners';
import { type } from '../kit/test-input';
import { PriceSpinner, TimeSpinner } from './anchor-spinners';

const scope = new DialogPanel({ getText: String });
/**
 * Months count from 0, so 4 is May. The 30 seconds don't show in the text, which is 05.05.2020
 * 10:20.
 */
const START = Date.UTC(2020, 4, 5, 10, 20, 30) / 1000;

/**
 * The text must stay as typed until the change event; what comes back is what the spinner made of
 * it then.
 */
function enter({ input }: SpinnerBase, text: string): string {
  type(input, text);
  expect(input.value).toBe(text);
  input.dispatchEvent(new Event('change'));
  return input.value;
}

it.each([
  ['1.2.2021 9:5', '01.02.2021 09:05'],
  ['1.2. :', '01.02.2000 00:00'],
  ['1.2.99 :30', '01.02.1999 00:30'],
  ['32.01.2021 10:00', '01.02.2021 10:00'],
  ['31.2.2021 30:', '04.03.2021 06:00'],
  ['1.2.21 9:5', null],
  ['1.13.2021 10:00', null],
  [' 01.02.2021 10:00', null],
  ['01.02.1969 10:00', null],
  ['', null],
])('reads the time "%s" as %s, and only when it is complete', (text, read) => {
  // `Number` only fills the place of the neighbour function, as nothing is stepped here.
  const spinner = new TimeSpinner(scope, timeText, Number);
  spinner.setValue(START);
  spinner.onChange = vi.fn();
  expect(enter(spinner, text)).toBe(read ?? '05.05.2020 10:20');
  expect(spinner.onChange).toHaveBeenCalledTimes(read ? 1 : 0);
});

it('steps a time by bars, from what was typed', () => {
  const spinner = new TimeSpinner(scope, timeText, (time, direction) => time + direction * 3600);
  // No change event comes before the arrow key, so the step must itself take up 09:05 to reach
  // 10:05.
  type(spinner.input, '1.2.2021 9:5', 'ArrowUp');
  expect(spinner.getValue()).toBe(Date.UTC(2021, 1, 1, 10, 5) / 1000);
});

it('keeps a price when its text is none', () => {
  const spinner = new PriceSpinner(scope);
  spinner.setDecimals(5);
  // One spinner takes the three texts in turn, so the last two fall back to the 1.1 of the first.
  expect(['1.1', '', '1..2'].map((text) => enter(spinner, text))).toEqual(['1.10000', '1.10000', '1.10000']);
});
