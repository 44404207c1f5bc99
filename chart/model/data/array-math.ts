/**
 * The arithmetic of series. A series is a plain array of numbers, one a bar; NaN stands for "no value".
 * Windows are summed afresh at every bar, newest value first: running sums would carry a gap on and change the
 * last digits.
 */
export type Series = number[];

/** An element operation; what `c` is depends on the function that applies it. */
export type ArrayMathProcedure = (a: number, b: number, c: number) => number;

export const AbsProcedure: ArrayMathProcedure = (a) => Math.abs(a);
export const AddProcedure: ArrayMathProcedure = (a, b) => a + b;
export const SubtractProcedure: ArrayMathProcedure = (a, b) => a - b;
export const MultiplyProcedure: ArrayMathProcedure = (a, b) => a * b;
export const DivideProcedure: ArrayMathProcedure = (a, b) => (b === 0 ? NaN : a / b);
/** `c` stands for 0 divided by nothing. */
export const SafeDivideProcedure: ArrayMathProcedure = (a, b, c) =>
  b !== 0 && !Number.isNaN(b) ? a / b : a === 0 ? c : NaN;
export const SelectGTProcedure: ArrayMathProcedure = (a, b, c) => (a > b ? a : c);
export const SelectGTZProcedure: ArrayMathProcedure = (a, b) => (a > 0 ? a : b);
export const SelectLTZProcedure: ArrayMathProcedure = (a, b) => (a < 0 ? a : b);

/** A series of `length` times the same value. */
export function filled(length: number, value: number): Series {
  const out: Series = [];
  for (let i = 0; i < length; i++) out.push(value);
  return out;
}

/** Applies `at` to every index from `first` on; there is no value before. */
function windowed(length: number, first: number, at: (index: number) => number): Series {
  const out: Series = [];
  for (let i = 0; i < length; i++) out.push(i < first ? NaN : at(i));
  return out;
}

function sumBack(values: Series, last: number, n: number): number {
  let sum = 0;
  for (let i = last; i > last - n; i--) sum += values[i];
  return sum;
}

/** The mean of the `n` values that end at `last`; none when one of them is missing. */
export function meanBack(values: Series, last: number, n: number): number {
  return n > last + 1 ? NaN : sumBack(values, last, n) / n;
}

export function sma(values: Series, n: number): Series {
  return windowed(values.length, n - 1, (i) => meanBack(values, i, n));
}

/** The exponential average with one value more. It starts, and starts again after a gap, with the value itself. */
export function nextEma(average: number, value: number, alpha: number): number {
  return Number.isNaN(average) ? value : value * alpha + average * (1 - alpha);
}

export function ema(values: Series, alpha: number): Series {
  let average = NaN;
  return windowed(values.length, 0, (i) => (average = nextEma(average, values[i], alpha)));
}

/**
 * The first value sums n + 1 entries and divides by n: it is fed series of changes, whose entry 0 is 0, and is
 * then the mean of the first n changes.
 */
export function smoothedMa(values: Series, n: number): Series {
  let running = NaN;
  return windowed(values.length, n, (i) => {
    running = Number.isNaN(running) ? sumBack(values, i, n + 1) / n : (running * (n - 1) + values[i]) / n;
    return running;
  });
}

export function rollingMax(values: Series, n: number): Series {
  return windowed(values.length, n - 1, (i) => {
    let max = values[i];
    for (let k = i - 1; k > i - n; k--) max = Math.max(max, values[k]);
    return max;
  });
}

export function rollingMin(values: Series, n: number): Series {
  return windowed(values.length, n - 1, (i) => {
    let min = values[i];
    for (let k = i - 1; k > i - n; k--) min = Math.min(min, values[k]);
    return min;
  });
}

/** The population's deviation around the window's own mean. */
export function rollingStdDev(values: Series, n: number): Series {
  return windowed(values.length, n - 1, (i) => {
    const centre = meanBack(values, i, n);
    let squares = 0;
    for (let k = i; k > i - n; k--) squares += (values[k] - centre) ** 2;
    return Math.sqrt(squares / n);
  });
}

export function difference(values: Series): Series {
  return windowed(values.length, 1, (i) => values[i] - values[i - 1]);
}

/** Moves the series k bars to later indexes. */
export function shift(values: Series, k: number): Series {
  return windowed(values.length, k, (i) => values[i - k]);
}

/** `procedure` gets the value, the constant and the index. */
export function map(values: Series, procedure: ArrayMathProcedure, k: number): Series {
  return windowed(values.length, 0, (i) => procedure(values[i], k, i));
}

/** `procedure` gets the value, the other's value (0 where the other is shorter) and the index. */
export function zip(values: Series, procedure: ArrayMathProcedure, other: Series): Series {
  return windowed(values.length, 0, (i) => procedure(values[i], i < other.length ? other[i] : 0, i));
}

/** As `zip`, with a constant in place of the index. */
export function zipWith(values: Series, procedure: ArrayMathProcedure, other: Series, k: number): Series {
  return zip(values, (a, b) => procedure(a, b, k), other);
}

export const add = (values: Series, other: Series) => zip(values, AddProcedure, other);
export const subtract = (values: Series, other: Series) => zip(values, SubtractProcedure, other);
export const divide = (values: Series, other: Series) => zip(values, DivideProcedure, other);
export const safeDivide = (values: Series, other: Series) => zipWith(values, SafeDivideProcedure, other, 0);
export const multiply = (values: Series, k: number) => map(values, MultiplyProcedure, k);
export const abs = (values: Series) => map(values, AbsProcedure, values.length);

/** The nearest number before `index`, -1 when there is none; index 0 does not count. */
export function previousValidIndex(values: Series, index: number): number {
  for (let i = Math.min(index, values.length) - 1; i > 0; i--) if (!Number.isNaN(values[i])) return i;
  return -1;
}

/** The nearest number after `index`, -1 when there is none. */
export function nextValidIndex(values: Series, index: number): number {
  for (let i = Math.max(index + 1, 0); i < values.length; i++) if (!Number.isNaN(values[i])) return i;
  return -1;
}

/** The largest of `count` values from `start` on. Values that are missing or infinite don't count, here and below. */
export function maxInRange(values: Series, start: number, count: number): number {
  const end = Math.min(start + count, values.length);
  let max = -Infinity;
  for (let i = Math.max(start, 0); i < end; i++)
    if (values[i] >= max && values[i] < Infinity) max = values[i];
  return max === -Infinity ? NaN : max;
}

export function minInRange(values: Series, start: number, count: number): number {
  const end = Math.min(start + count, values.length);
  let min = Infinity;
  for (let i = Math.max(start, 0); i < end; i++)
    if (values[i] <= min && values[i] > -Infinity) min = values[i];
  return min === Infinity ? NaN : min;
}

/** The largest of the `count` values that end at `last`. */
export function maxBack(values: Series, last: number, count: number): number {
  const start = Math.max(last - count + 1, 0);
  return maxInRange(values, start, last + 1 - start);
}

export function minBack(values: Series, last: number, count: number): number {
  const start = Math.max(last - count + 1, 0);
  return minInRange(values, start, last + 1 - start);
}

/** Puts a block of values in at `index`. */
export function insertAll(values: Series, index: number, block: readonly number[]): void {
  // a call takes only so many arguments
  const most = 4096;
  for (let i = 0; i < block.length; i += most) values.splice(index + i, 0, ...block.slice(i, i + most));
}
