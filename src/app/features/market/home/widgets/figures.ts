/** Not finite without a price or a base. */
export const getPriceChangePCTof = (price: number | null, base: number | null): number =>
  100 * ((price ?? NaN) / (base ?? NaN) - 1);

/** The line keeps clear of the top, and further of the bottom, where its fill shows. */
export function lineOf(values: readonly number[]) {
  const [low, high] = [Math.min(...values), Math.max(...values)];
  const span = high - low || Math.abs(high) || 1;
  return {
    direction: values[0]! <= values.at(-1)! ? 'blue' : 'red',
    min: low - 0.3 * span,
    max: high + 0.1 * span,
  };
}
