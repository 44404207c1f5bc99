/** Sizes of what the chart draws, in device pixels. Each row says how a size grows with the screen's pixel ratio. */
function sizes(ratio: number) {
  const fixed = (size: number) => size;
  const exact = (size: number) => size * ratio;
  const whole = (size: number) => Math.trunc(size * ratio);
  const nearest = (size: number) => Math.round(size * ratio);
  /** Grows half as fast: texts and axes would otherwise take too much of a small screen. */
  const half = (size: number) => Math.round(size / 2 + (size / 2) * ratio);

  return {
    PIXEL_RATIO: ratio,
    ONE_PIXEL: whole(1),
    /** A line of 1 px is crisp when it runs through the middle of a pixel. */
    HALF_PIXEL_X: fixed(0.5),
    HALF_PIXEL_Y: fixed(0.5),
    GAP: whole(2),
    GAP_X2: 2 * whole(2),
    GAP_X3: 3 * whole(2),
    GAP_X5: 5 * whole(2),

    PRICE_AXIS_WIDTH: half(66),
    TIME_AXIS_HEIGHT: half(18),
    SCROLL_BAR_HEIGHT: fixed(3),
    /** Between the last bar and the price axis. */
    RIGHT_MARGIN: whole(15),
    SPLITTER_SIZE: whole(14),

    FONT_SIZE: half(10),
    FONT_SIZE_COMPACT: whole(9),
    FONT_SIZE_LEGEND: half(12),
    FONT_SIZE_TITLE: half(16),
    FONT_SIZE_TRADING: nearest(10),

    AXIS_LABEL_OFFSET: whole(3),
    PRICE_LABEL_INSET: fixed(2),
    PRICE_LABEL_TEXT_SHIFT: exact(1.5),
    TIME_LABEL_GAP: fixed(7),

    LEGEND_BUTTON_SIZE: whole(7),
    LEGEND_TEXT_GAP: exact(3.5),
    LEGEND_INSET: whole(2),
    DATA_WINDOW_TEXT_X: whole(15),

    /** Added to the pointer's own tolerance when it looks for a drawing object. */
    HIT_TOLERANCE: whole(5),
    ANCHOR_RADIUS: whole(3),
    ANCHOR_HIT_EXTRA: whole(2),
    LABEL_MARGIN: whole(5),
    /** An anchor jumps to a price of its bar when it comes this close. */
    SNAP_DISTANCE: fixed(10),
    TEXT_INSET: fixed(2),

    /** Between the markers of one bar's corporate events, in CSS pixels. */
    MARKER_STACK_STEP: fixed(20),

    TRADE_LABEL_HEIGHT: whole(17),
    TRADE_LABEL_HEIGHT_SMALL: whole(14),
    TRADE_LABEL_LEFT: whole(50),
    TRADE_INSET: whole(5),
    TRADE_INSET_SMALL: whole(4),
    TRADE_GAP: whole(10),
    TRADE_ICON_WIDTH: whole(5),
    TRADE_ICON_HEIGHT: whole(9),
    TRADE_CLOSE_SIZE: whole(7),
    TRADE_CLOSE_TOP: whole(12),
    TRADE_SMALL_ICON_SIZE: whole(11),
    TRADE_SMALL_ICON_TOP: whole(14),
  };
}

/** Shared by all charts of the page. */
export const DrawUtils = sizes(1);

export function scaleConstants(ratio: number): void {
  Object.assign(DrawUtils, sizes(ratio));
}

/** Device pixels for a size in CSS pixels. */
export function px(size: number): number {
  return Math.trunc(size * DrawUtils.PIXEL_RATIO);
}

export function devicePixelRatio(): number {
  return window.devicePixelRatio || 1;
}
