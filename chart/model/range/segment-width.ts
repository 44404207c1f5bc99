/** How wide a bar is drawn. There are fourteen steps of zoom; widths are device pixels whatever the ratio. */
export interface SegmentWidth {
  /** The step's number, 0 for the narrowest. */
  readonly index: number;
  /** From one bar to the next. */
  readonly segment: number;
  /** The part of it that a candle fills. */
  readonly body: number;
  /** How far a bar reaches to either side for the pointer. */
  readonly half: number;
  /** Space that stays free right of the last bar. */
  readonly rightMargin: number;
}

/** The widest bar that a step still serves, and the step's segment and body. */
const STEPS = [
  [1.5, 1, 0],
  [3, 2, 0],
  [6, 4, 2],
  [9, 8, 4],
  [11, 10, 6],
  [14, 12, 8],
  [17, 16, 10],
  [19, 18, 12],
  [21.5, 20, 14],
  [24, 23, 16],
  [26, 25, 18],
  [28.5, 27, 20],
  [31, 30, 22],
  [Infinity, 32, 24],
] as const;

export const SEGMENT_WIDTHS: readonly SegmentWidth[] = STEPS.map(([, segment, body], index) => ({
  index,
  segment,
  body,
  half: segment === 2 ? 1 : body / 2,
  rightMargin: Math.round((2 * segment) / 3),
}));

/** The step for a bar of this width. */
export function fromWidth(width: number): SegmentWidth {
  return SEGMENT_WIDTHS[STEPS.findIndex(([widest]) => width <= widest)] ?? SEGMENT_WIDTHS[0];
}
