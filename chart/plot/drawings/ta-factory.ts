/*
 * Turns stored nodes and draw modes into drawing objects by looking both up in one table of tools.
 * A stored node is matched by the code under its `w`, a draw mode by its name without the prefix.
 * Both ways build the tool's class around a `StoredDrawing`; a stored one then loads its anchors
 * from the node, while a new one first gets a node copied from the template and starts with its
 * anchors on the given point. A drawing that can't be made gives null, so the caller can go on
 * with the others.
 */
import type { Point } from '../../ground/draw/geometry';
import { ChartDrawMode } from '../../ground/enums';
import type { SettingObject } from '../../model/settings/node';
import { StoredDrawing, type LineKeys } from './stored-drawing';
import type { DrawingSite, TAObject, Tool } from './ta-object';
import { TAChannel, TAPitchfork } from './tools/channels';
import { TAFibonacci, TAFibonacciChannel } from './tools/fibonacci-bands';
import { TAFibonacciArc, TAFibonacciFan, TAFibonacciTimeZones } from './tools/fibonacci-spreads';
import { TAForecast } from './tools/forecast';
import { TAArrowLine, TAHLine, TALine, TARay, TAVLine } from './tools/lines';
import { TAArrow, TAPriceLabel } from './tools/marks';
import { TADateRange, TAPriceRange } from './tools/ranges';
import { TAArc, TAEllipse, TARect, TATriangle } from './tools/shapes';
import { TAStaticText, TAText } from './tools/texts';
import { TAHeadAndShoulders, TAWaveCorrection, TAWaveSequence } from './tools/waves';

/**
 * A key without the prefix becomes never and drops out of the union, so a misspelt mode in the
 * table does not compile.
 */
type Unprefixed<Mode> = Mode extends `CHART_DRAW_${infer Name}` ? Name : never;
type ModeName = Unprefixed<keyof typeof ChartDrawMode>;

/** The modes that begin a tool, each with the settings that it puts over the template's. */
type Modes = Partial<Record<ModeName, Record<string, string>>>;
type Looks = Pick<Tool, 'line' | 'snap'>;

/**
 * The order is that of `LineKeys`: colour, width, dash. `lineIn('n4.')` gives "n4.i1", "n4.j1" and
 * "n4.k1".
 */
const lineIn = (group: string): LineKeys => [`${group}i1`, `${group}j1`, `${group}k1`];
const LINED: Looks = { line: lineIn(''), snap: 'n2' };
/**
 * With null, `TAObject.snaps` is false without reading a flag from the node.
 */
const FREE: Looks = { ...LINED, snap: null };
const LEVELS: Looks = { line: lineIn('n4.'), snap: 'n4.n2' };
/**
 * A single key instead of three: only the colour is read, and width and dash stay as the drawing's
 * first style has them.
 */
const MARK: Looks = { line: 'i1', snap: 'n2' };
const TEXT: Looks = { line: 'p4.i1', snap: 'n2' };

function tool(
  code: string,
  name: string,
  type: Tool['type'],
  anchors: Tool['anchors'],
  looks: Looks,
  modes: ModeName | Modes,
): Tool & { modes: Partial<Record<string, Record<string, string>>> } {
  // A bare name gets an empty record: 'LINE' becomes { LINE: {} }. That is still truthy, so the
  // search by mode finds it, and no setting is written over the template's.
  return { code, name, type, anchors, ...looks, modes: typeof modes === 'string' ? { [modes]: {} } : modes };
}

/**
 * Saved nodes and templates refer to a tool by its code, so a changed code cuts them off, and a
 * repeated one would find only the first entry. In [3, 1] the user places three anchors and a
 * fourth, hidden one is derived.
 */
export const TOOLS = [
  tool('h3', 'ta_line', TALine, [2], LINED, 'LINE'),
  tool('a7', 'ta_arrow_line', TAArrowLine, [2], LINED, 'ARROW_LINE'),
  tool('k3', 'ta_ray', TARay, [2], LINED, 'RAY'),
  tool('i3', 'ta_h_line', TAHLine, [1, 1], FREE, 'HLINE'),
  tool('j3', 'ta_v_line', TAVLine, [1, 1], FREE, 'VLINE'),
  tool('l3', 'ta_channel', TAChannel, [3, 1], LINED, 'CHANNEL'),
  tool('t3', 'ta_pitchfork', TAPitchfork, [3, 3], LINED, 'PITCHFORK'),
  tool('m3', 'ta_fib_retr', TAFibonacci, [2], LEVELS, 'FIB_RETR'),
  tool('n3', 'ta_fib_arc', TAFibonacciArc, [2], LEVELS, 'FIB_CIRC'),
  tool('o3', 'ta_fib_fan', TAFibonacciFan, [2], LEVELS, 'FIB_FAN'),
  tool('v4', 'ta_fib_time_zones', TAFibonacciTimeZones, [2], LEVELS, 'FIB_TIME_ZONES'),
  tool('d6', 'ta_fib_channel', TAFibonacciChannel, [3], LEVELS, 'FIB_CHANNEL'),
  tool('i6', 'ta_arrow', TAArrow, [1], MARK, {
    ARROW_UP: { j6: 'ToUp' },
    ARROW_DOWN: { j6: 'ToDown' },
    ARROW_LEFT: { j6: 'ToLeft' },
    ARROW_RIGHT: { j6: 'ToRight' },
  }),
  tool('k6', 'ta_price_label', TAPriceLabel, [1], MARK, 'PRICE_LABEL'),
  tool('b7', 'ta_forecast', TAForecast, [2], LINED, 'FORECAST'),
  tool('o7', 'ta_price_range', TAPriceRange, [2], FREE, 'PRICE_RANGE'),
  tool('p7', 'ta_date_range', TADateRange, [2], FREE, 'DATE_RANGE'),
  tool('h5', 'ta_rect', TARect, [2], LINED, 'RECT'),
  tool('i5', 'ta_triangle', TATriangle, [3], LINED, 'TRIANGLE'),
  tool('j5', 'ta_ellipse', TAEllipse, [3, 1], LINED, 'ELLIPSE'),
  tool('n5', 'ta_arc', TAArc, [3], LINED, 'ARC'),
  tool('p3', 'ta_text', TAText, [2], TEXT, 'TEXT'),
  tool('e4', 'ta_static_text', TAStaticText, [2], TEXT, 'STATIC_TEXT'),
  tool('v3', 'ta_wave_sequence', TAWaveSequence, [6], LINED, {
    WAVE_SEQUENCE_SUBMINUETTE: { y3: 'Subminuette', i1: '#ff0000' },
    WAVE_SEQUENCE_MINOR: { y3: 'Minor', i1: '#ff8000' },
    WAVE_SEQUENCE_CYCLE: { y3: 'Cycle', i1: '#008000' },
  }),
  tool('w3', 'ta_wave_correction', TAWaveCorrection, [4], LINED, {
    WAVE_CORRECTION_MINOR: { y3: 'Minor', i1: '#0000ff' },
    WAVE_CORRECTION_MAJOR: { y3: 'Major', i1: '#4B0082' },
  }),
  tool(
    'b6',
    'ta_head_and_shoulders',
    TAHeadAndShoulders,
    [7],
    { ...LEVELS, snap: null },
    'HEAD_AND_SHOULDERS',
  ),
];

/** Makes the drawings of a pane. What it can't make is logged, and answered with null. */
export class TAFactory {
  constructor(private readonly site: DrawingSite) {}

  create(id: string, { w }: SettingObject): TAObject | null {
    const { chart, pane } = this.site;
    const tool = TOOLS.find(({ code }) => code === w);
    if (!tool) return this.refuse('Failed to identify TA: taName');
    try {
      // The constructor makes anchors without places; `load` fills them and throws when the node
      // holds too few or a damaged one.
      const object = new tool.type(this.site, tool, new StoredDrawing(chart, pane.key, id));
      object.load();
      return object;
    } catch {
      // Only the object is given up; the node stays in the settings.
      return this.refuse('Failed to load TA: taName');
    }
  }

  createForDrawMode(mode: ChartDrawMode, point: Point): TAObject | null {
    const { chart, pane } = this.site;
    const refusal = `Failed to draw TA event: ${ChartDrawMode[mode]}`;
    const name = ChartDrawMode[mode].replace('CHART_DRAW_', '');
    const tool = TOOLS.find(({ modes }) => modes[name]);
    if (!tool) return this.refuse(refusal);
    // From here on the settings hold the new node, so a later failure has to take it out again.
    const node = StoredDrawing.create(chart, pane.key, tool.code);
    try {
      // Must come before `createAt`, which reads the style and options: WAVE_SEQUENCE_MINOR puts
      // '#ff8000' into `i1` first, so the drawing starts in that colour.
      for (const [key, text] of Object.entries(tool.modes[name] ?? {})) node.setText(key, text);
      const object = new tool.type(this.site, tool, node);
      object.createAt(point);
      return object;
    } catch {
      // the page has damaged the template
      node.remove(false);
      return this.refuse(refusal);
    }
  }

  private refuse(reason: string): null {
    this.site.chart.environment.getLogger().debug(reason);
    return null;
  }
}
