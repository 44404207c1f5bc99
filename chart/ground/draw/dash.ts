/** Settings store a dash by its number. */
export enum ChartDash {
  CHART_DASH_NO,
  CHART_DASH_1,
  CHART_DASH_2,
  CHART_DASH_3,
  CHART_DASH_4,
  CHART_DASH_CROSSHAIR_MOBILE,
}

/** Lengths of lines and gaps in turn, in device pixels; none for a solid line. */
const PATTERNS: Record<ChartDash, number[]> = [[], [1, 1], [2, 2], [3, 2], [6, 2, 1, 2], [8, 4]];

export function dashForIndex(index: number): number[] {
  return Object.hasOwn(PATTERNS, index) ? PATTERNS[index as ChartDash] : PATTERNS[ChartDash.CHART_DASH_NO];
}

/** Lines and gaps along a line, for canvases that know no dashes. The last one is cut short at the end. */
export function traceDashes(
  path: Pick<CanvasPath, 'moveTo' | 'lineTo'>,
  x1: number,
  y1: number,
  x2: number,
  y2: number,
  [line, gap]: number[],
): void {
  const length = Math.hypot(x2 - x1, y2 - y1);
  const point = (at: number): [number, number] => [
    x1 + ((x2 - x1) * at) / length,
    y1 + ((y2 - y1) * at) / length,
  ];
  path.moveTo(x1, y1);
  for (let at = 0; at < length; at += line + gap) {
    if (at > 0) path.moveTo(...point(at));
    path.lineTo(...point(Math.min(at + line, length)));
  }
}
