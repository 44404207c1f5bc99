/** A step of 1, 2 or 5 times a power of ten that divides the way from `start` to `end` into some `count` parts. */
export function niceStep(start: number, end: number, count: number): number {
  if (count < 1) return Math.abs(start - end);
  const step = Math.abs(end - start) / count;
  const power = 10 ** Math.floor(Math.log10(step));
  const ratio = step / power;
  const factor = ratio >= Math.sqrt(50) ? 10 : ratio >= Math.sqrt(10) ? 5 : ratio >= Math.sqrt(2) ? 2 : 1;
  return end < start ? -power * factor : power * factor;
}

/** The price that can be traded nearest to this one. */
export function roundToTick(price: number, tickSize: number): number {
  const perUnit = 1 / tickSize;
  return Number((Math.round(price * perUnit) / perUnit).toFixed(9));
}
