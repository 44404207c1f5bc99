/** A slider has a hundred steps from 0 to 100, so 99 intervals: above the middle it snaps one short. */
const INTERVALS = 99;

/** Where the point comes to stand, in per cent of the bar. */
export function snapPercent(percent: number): number {
  const exact = (INTERVALS * Math.min(Math.max(percent, 0), 100)) / 100;
  const passed = Math.trunc(exact);
  return Math.trunc((passed * 100) / INTERVALS) + (exact - passed >= 0.5 ? 1 : 0);
}

export function valueAt(position: number): number {
  return Math.round((INTERVALS * position) / 100);
}

export function positionOfValue(value: number): number {
  return snapPercent(valueAt(value));
}

export function positionOfOffset(offset: number, barWidth: number): number {
  return barWidth > 0 ? snapPercent(Math.round((offset / barWidth) * 100)) : 0;
}
