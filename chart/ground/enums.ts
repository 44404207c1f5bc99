/** What a gesture does on the chart. */
export enum ChartMode {
  CHART_MODE_NORMAL,
  CHART_MODE_CROSSHAIR,
  /** A boundary between panes is held. */
  CHART_MODE_SPLITTER,
  /** A drawing object is selected. */
  CHART_MODE_RESIZE,
  /** The next touch deletes the drawing object under it. */
  CHART_MODE_DELETE,
  /** The next press begins an object of the chart's `ChartDrawMode`. */
  CHART_MODE_DRAW,
  /** The next press begins a ruler, its release ends it. */
  CHART_MODE_RULER,
}

/** Settings and the host know the types by number, additional instruments by name. */
export enum ChartType {
  CHART_TYPE_CANDLES,
  CHART_TYPE_BARS,
  CHART_TYPE_LINE,
  CHART_TYPE_AREA,
  CHART_TYPE_HEIKIN_ASHI,
}

/** In minutes. */
export enum ChartPeriod {
  M1 = 1,
  M5 = 5,
  M15 = 15,
  M30 = 30,
  H1 = 60,
  H4 = 240,
  D1 = 1440,
  W1 = 10080,
  MN1 = 43200,
}

export enum ChartDrawMode {
  CHART_DRAW_SEGMENT,
  CHART_DRAW_LINE,
  CHART_DRAW_ARROW_LINE,
  CHART_DRAW_RAY,
  CHART_DRAW_CHANNEL,
  CHART_DRAW_FIB_RETR,
  CHART_DRAW_FIB_CIRC,
  CHART_DRAW_FIB_FAN,
  CHART_DRAW_HLINE,
  CHART_DRAW_VLINE,
  CHART_DRAW_TEXT,
  CHART_DRAW_STATIC_TEXT,
  CHART_DRAW_PITCHFORK,
  CHART_DRAW_WAVE_SEQUENCE_SUBMINUETTE,
  CHART_DRAW_WAVE_SEQUENCE_MINOR,
  CHART_DRAW_WAVE_SEQUENCE_CYCLE,
  CHART_DRAW_WAVE_CORRECTION_MINOR,
  CHART_DRAW_WAVE_CORRECTION_MAJOR,
  CHART_DRAW_FIB_TIME_ZONES,
  CHART_DRAW_RECT,
  CHART_DRAW_TRIANGLE,
  CHART_DRAW_ELLIPSE,
  CHART_DRAW_ARC,
  CHART_DRAW_HEAD_AND_SHOULDERS,
  CHART_DRAW_FIB_CHANNEL,
  CHART_DRAW_ARROW_UP,
  CHART_DRAW_ARROW_DOWN,
  CHART_DRAW_ARROW_LEFT,
  CHART_DRAW_ARROW_RIGHT,
  CHART_DRAW_PRICE_LABEL,
  CHART_DRAW_FORECAST,
  CHART_DRAW_PRICE_RANGE,
  CHART_DRAW_DATE_RANGE,
}

/** The constant with exactly this name; undefined when there is none. */
function byName<T extends number>(constants: Record<string, string | T>, name: string): T | undefined {
  const value = Object.hasOwn(constants, name) ? constants[name] : undefined;
  return typeof value === 'string' ? undefined : value;
}

export const drawModeByName = (name: string) => byName<ChartDrawMode>(ChartDrawMode, name);
export const chartTypeByName = (name: string) => byName<ChartType>(ChartType, name);
