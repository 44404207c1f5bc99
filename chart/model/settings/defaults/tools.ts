/*
 * Builds the template that a new drawing of each tool starts from, and the list of tool codes.
 * Small groups of items are spread into pages; a tool with one page is that page itself, while a
 * tool with several holds them under keys of their own. The export marks each template with its
 * code in `w`. The store uses that same key in a stored drawing to find the template it has to
 * conform to.
 */
import { FIBONACCI_LEVELS } from '../fibonacci-levels';
import type { SettingObject } from '../node';
import {
  alpha,
  color,
  dash,
  decimal,
  flag,
  font,
  integer,
  memo,
  options,
  section,
  text,
  unlabelled,
  wide,
  width,
  type Items,
} from './items';

/**
 * Each call makes new items, whereas `snap`, `extensions` and the other constants put the same
 * item objects into several templates until the tree is copied.
 */
const line = (size = 1): Items => ({ k1: dash(), j1: width(size), i1: color('#000000') });
const snap = { n2: flag('snap', 0) };
/** Ticking it makes the object's settings those of every new object of its tool; the tick itself is not kept. */
const useAsDefault = { o2: { ...flag('default', 0), p2: 0 } };
/**
 * `shown` is the value the flag begins with, not whether the dialog has it.
 */
const label = (shown: 0 | 1) => ({ l2: flag('angle', shown) });
const extensions = { r7: flag('infinity_left', 0), s7: flag('infinity_right', 0) };

/** A filled shape; `tool` is the section that the slider finds the fill colour in. */
const fill = (tool: string, shown: 0 | 1, strength = 0.3): Items => ({
  k5: flag('fill', shown),
  u3: color('#000000', 'fillcolor'),
  q4: alpha(strength, { follows: `${tool}/u3` }),
});

/**
 * The page is the whole record, so its items lie right under the code: the colour of a rectangle
 * is `k2.h5.i1`.
 */
const tool = (name: string, items: Items) => section(name, items);
const shape = (name: string) => tool(name, { ...line(), ...fill(name, 0), ...snap, ...useAsDefault });
/**
 * The second `i1` replaces the one from `line` but keeps its place in the list, after dash and
 * width.
 */
const range = (name: string) => tool(name, { ...line(2), i1: wide(3, color('#000000')), ...fill(name, 1) });
/**
 * `u3` has to follow `fill`, or the black from there would win over `fillColor`.
 */
const directed = (name: string, direction: string, fillColor: string): SettingObject =>
  tool(name, {
    j6: options('direction', direction, ['ToUp', 'ToDown', 'ToLeft', 'ToRight']),
    i1: color('#000000'),
    ...fill(name, 1, 1),
    u3: color(fillColor, 'fillcolor'),
    ...snap,
    ...useAsDefault,
  });

/** A tool whose dialog has several pages; `unlisted` items apply to the tool as a whole. */
const paged = (
  name: string,
  sections: Record<string, SettingObject>,
  unlisted: Items = {},
): SettingObject => ({
  p: name,
  h: Object.keys(sections),
  ...sections,
  ...unlisted,
});

/**
 * Values pair with `FIBONACCI_LEVELS` by position, so both lists need eleven. With `last` at 1 the
 * first seven show and the four from 1.272 on begin hidden.
 */
const FIBONACCI = [0, 0.236, 0.382, 0.5, 0.618, 0.786, 1, 1.272, 1.618, 2.618, 4.236];
const FIBONACCI_ZONES = [0, 1, 2, 3, 5, 8, 13, 21, 34, 55, 89];

/** Shows the levels up to `last`. */
function levels(values: number[], last: number): SettingObject {
  // One fraction is enough to give every level steps of 0.001 and three decimals; the time zones,
  // all whole, get steps of 1 and none.
  const whole = values.every(Number.isInteger);
  const items: Items = {};
  FIBONACCI_LEVELS.forEach((level, i) => {
    const value = values[i]!;
    // one label and three controls fill a row of the dialog
    items[level.shown] = flag('level', value <= last ? 1 : 0);
    items[level.value] = unlabelled(decimal('level', value, [0, 1000], whole ? 1 : 0.001, whole ? 0 : 3));
    items[level.color] = unlabelled(color(level.shade));
  });
  return section('levels', { ...items, q4: alpha(0.1, { shade: '#000000' }) });
}

/**
 * The angle flag is passed as unlisted, so it lies at `k2.m3.l2`, beside the pages and in neither
 * of them. The other settings are one step deeper, as in `k2.m3.n4.i1`.
 */
const fibonacci = (name: string, ownItems: Items = {}, values = FIBONACCI, last = 1): SettingObject =>
  paged(
    name,
    { f4: levels(values, last), n4: section('style', { ...line(), ...ownItems, ...snap, ...useAsDefault }) },
    label(0),
  );

const levelLabels = { x2: flag('prices', 1), m4: flag('percents', 1) };
/**
 * Bears the label of `s7` in `extensions` but is stored under another key, so a reader has to know
 * which tool it deals with.
 */
const extendRight = { m2: flag('infinity_right', 0) };

/**
 * The slider finds its colour by the name of the page, `box`, not by its key `p4`. Snapping is
 * stored on the tool and appears on neither page.
 */
const textBox = (name: string): SettingObject =>
  paged(
    name,
    {
      o4: section('text', {
        y2: wide(3, memo('Text')),
        z2: font('arial'),
        a3: integer('size', 14, 1, 100),
        b3: flag('bold', 0),
        c3: flag('italic', 0),
        d3: flag('underline', 0),
      }),
      p4: section('box', {
        i1: color('#000000'),
        b4: color('#000000', 'border_color'),
        g5: flag('border', 1),
        k5: flag('fill', 0),
        u3: color('#ffffff', 'fillcolor'),
        q4: alpha(0.3, { follows: 'box/u3' }),
        ...useAsDefault,
      }),
    },
    snap,
  );

/**
 * `degree` should be one of `degrees`; both are plain strings, so the compiler does not check it.
 */
const wave = (name: string, degree: string, degrees: string[]): SettingObject =>
  tool(name, { y3: options('degree', degree, degrees), ...line(), ...label(0), ...snap, ...useAsDefault });

const straight = (name: string) =>
  tool(name, { ...line(), ...label(1), ...extensions, ...snap, ...useAsDefault });

/** What each new object begins with, by the code of its tool. */
const templates: Record<string, SettingObject> = {
  h3: straight('ta_line'),
  a7: straight('ta_arrow_line'),
  i3: tool('ta_h_line', {
    k1: dash(),
    j1: width(),
    y2: wide(3, text()),
    i1: color('#000000'),
    ...useAsDefault,
  }),
  j3: tool('ta_v_line', { ...line(), ...useAsDefault }),
  k3: tool('ta_ray', { ...line(), ...snap, ...label(0), ...useAsDefault }),
  l3: tool('ta_channel', {
    k1: dash(),
    j1: width(),
    ...label(0),
    i1: color('#000000'),
    q4: alpha(0.1, { follows: 'ta_channel/i1' }),
    ...extensions,
    ...snap,
    ...useAsDefault,
  }),
  m3: fibonacci('ta_fib_retr', { ...extendRight, r4: flag('reverse', 0), ...levelLabels }),
  n3: fibonacci('ta_fib_arc'),
  o3: fibonacci('ta_fib_fan'),
  p3: textBox('ta_text'),
  t3: tool('ta_pitchfork', {
    ...line(),
    q4: alpha(0.1, { follows: 'ta_pitchfork/i1' }),
    ...label(0),
    ...snap,
    ...useAsDefault,
  }),
  e4: textBox('ta_static_text'),
  v3: wave('ta_wave_sequence', 'Primary', [
    'Subminuette',
    'Minuette',
    'Minute',
    'Minor',
    'Intermediate',
    'Primary',
    'Cycle',
    'Super_Cycle',
    'Grand_Super_Cycle',
  ]),
  i6: directed('ta_arrow', 'ToUp', '#000000'),
  k6: directed('ta_price_label', 'ToDown', '#ffffff'),
  w3: wave('ta_wave_correction', 'Major', ['Minor', 'Major']),
  v4: fibonacci('ta_fib_time_zones', {}, FIBONACCI_ZONES, Infinity),
  h5: shape('ta_rect'),
  i5: shape('ta_triangle'),
  j5: shape('ta_ellipse'),
  n5: shape('ta_arc'),
  b6: paged('ta_head_and_shoulders', {
    n4: section('line', { ...line(), ...useAsDefault }),
    c6: section('neckline', {
      ...line(),
      u3: color('#2974cc', 'fillcolor'),
      q4: alpha(0.1, { follows: 'neckline/u3' }),
    }),
  }),
  d6: fibonacci('ta_fib_channel', { ...extendRight, ...levelLabels }),
  b7: tool('ta_forecast', { ...line(2), ...snap, ...useAsDefault }),
  o7: range('ta_price_range'),
  p7: range('ta_date_range'),
};

/** Stored objects are known by these codes too; p5 is kept for those of a tool that is gone. */
const codes = 'h3 a7 i3 j3 k3 l3 m3 n3 o3 p3 t3 e4 v3 i6 k6 w3 v4 h5 i5 j5 n5 p5 b6 d6 b7 o7 p7'.split(' ');

/**
 * A new tool needs its code in `codes` too, since the store takes only listed codes for templates.
 * `p5` is listed without a template, so `update` leaves out a drawing that carries it.
 */
export const tools: SettingObject = {
  w: codes,
  ...Object.fromEntries(
    Object.entries(templates).map(([code, settings]) => [code, { w: code, ...settings }]),
  ),
};
