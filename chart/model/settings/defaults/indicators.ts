/*
 * Builds the record that each indicator starts from, together with the lists that the menu needs.
 * An indicator is put together from the inside out: item makers give single settings, `section`
 * turns them into a page, and `overPrices` or `ownPane` joins the pages into a template with its
 * category. The export then adds the code of each template as `w1` and `x1` and lists the codes in
 * `q`. Order carries meaning throughout, because the lists of items, pages and indicators are all
 * read off the order in which keys are written.
 */
import type { SettingObject } from '../node';
import {
  alpha,
  applyTo,
  color,
  dash,
  decimal,
  integer,
  interval,
  movingAverage,
  section,
  timeInterval,
  width,
  type Items,
} from './items';

/**
 * An indicator belongs to exactly one of these. The compiler checks the argument of a template
 * against them, but not the list `t1` below, which is plain strings: a new category has to be
 * added in both places.
 */
type Category = 'trend' | 'oscillators' | 'volumes' | 'volatility';
/**
 * Pages by the key they are stored under, which need not be the name given to `section`: `d6`
 * holds the page named `ichi_tenkan`. Keys that look like whole numbers would be listed ahead of
 * the rest, whatever their place in the code.
 */
type Sections = Record<string, SettingObject>;

/**
 * Takes the place of the indicator first and its content second, so that the two makers below
 * differ in `y1` alone. `vol` comes out as `y1` '0', `z1` 'volumes', `h` ['vol'] and the page
 * `vol`, whose colour is then read at `s1.vol.vol.i1`. The pages are spread last and lie beside
 * the other keys, so a page stored under `y1`, `z1` or `h` would overwrite them; `w1` and `x1`,
 * which the export puts in front, are taken as well.
 */
const template =
  (overPrices: '1' | '0') =>
  (category: Category, sections: Sections): SettingObject => ({
    y1: overPrices,
    z1: category,
    h: Object.keys(sections),
    ...sections,
  });

/**
 * For indicators drawn on the scale of the prices, such as averages and bands. Inside `template`
 * the same name means the parameter, not this function.
 */
const overPrices = template('1');
/**
 * The mark is the text '0', not the number that flags are stored as. A text of one character is
 * truthy, so code that reads `y1` must compare it with '1' or '0' and not merely test it.
 */
const ownPane = template('0');

/**
 * Used on its own by pages that place their colours themselves, such as `macd` and `rsi`, where
 * the colour comes after other items or there are several of them.
 */
const dashAndWidth = (style = 0, size = 1) => ({ k1: dash(style), j1: width(size) });
/**
 * Dash, width, then colour, in the order in which the page lists them. `pivot` passes 0 and 3,
 * which gives `k1` the value 0 and `j1` the value 3. What a page writes before the spread is
 * listed before these three, and what it writes after comes below: `sma` lists `a2`, `p1`, `k1`,
 * `j1`, `i1`, while `obv` ends with `p1`.
 */
const line = (shade: string, style = 0, size = 1): Items => ({
  ...dashAndWidth(style, size),
  i1: color(shade),
});
/**
 * Holds the same three keys as `line`, so code that reads the values needs no distinction; only
 * the list `q` differs. `atr` comes out as `a2`, `i1`, `k1`, `j1`. The width is always 1 here, and
 * a dash style can be given, as the 2 of `perc_d`.
 */
const colorFirst = (shade: string, style = 0): Items => ({ i1: color(shade), ...dashAndWidth(style) });

/**
 * `name` becomes the name of the page, while the caller picks its key: the jaw is `al_jaw` under
 * `v5`. Its shift is stored as `y5` with the value 8 and the limits 1 and 100, since `interval`
 * sets the lower limit to 1. These pages have no price series of their own; the indicator has a
 * single one, on the page `al`, which begins at 4, or HL/2.
 */
const alligatorLine = (name: string, shift: number, shade: string) =>
  section(name, { a2: interval(13, 100), y5: interval(shift, 100, 'shift'), ...line(shade) });

/** One record an indicator, in the order of the menu. */
const templates: Record<string, SettingObject> = {
  ad: ownPane('oscillators', { ad: section('ad', line('#2971DE')) }),
  ac: ownPane('volatility', {
    ac: section('ac', {
      l1: color('#9ac1f0', 'color_candle_up'),
      n1: color('#ec9f8f', 'color_candle_down'),
      j1: width(),
    }),
  }),
  al: overPrices('trend', {
    al: section('al', { p1: applyTo(4) }),
    v5: alligatorLine('al_jaw', 8, '#0f8ac8'),
    w5: alligatorLine('al_teeth', 5, '#f45958'),
    x5: alligatorLine('al_lips', 3, '#79d585'),
  }),
  ao: ownPane('oscillators', {
    ao: section('ao', {
      q1: color('#9ac1f0', 'color_up'),
      r1: color('#ec9f8f', 'color_down'),
      j1: width(),
    }),
  }),
  atr: ownPane('volatility', {
    atr: section('atr', { a2: interval(14, 150), ...colorFirst('#0f86c4') }),
  }),
  bears: ownPane('trend', {
    bears: section('bears', { p1: applyTo(), a2: interval(13, 150), i1: color('#8c3636') }),
  }),
  bb: overPrices('volatility', {
    bb: section('bb', {
      a2: interval(20, 100),
      f2: decimal('stddev', 2, [0.1, 100], 1, 1),
      p1: applyTo(),
    }),
    line: section('line', {
      ...line('#37AFA9'),
      u3: color('#37AFA9', 'fillcolor'),
      q4: alpha(0.1, { follows: 'line/u3' }),
    }),
  }),
  bulls: ownPane('trend', {
    bulls: section('bulls', { p1: applyTo(), a2: interval(13, 150), i1: color('#416f48') }),
  }),
  cci: ownPane('oscillators', {
    cci: section('cci', { a2: interval(13, 100), ...colorFirst('#79d585') }),
    e6: section('top_line', line('#5ca266', 2)),
    f6: section('bottom_line', line('#7e7e7e', 2)),
  }),
  cho: ownPane('oscillators', {
    cho: section('cho', {
      z5: interval(3, 100, 'cho_fast'),
      a6: interval(10, 100, 'cho_slow'),
      ...line('#1E90FF'),
    }),
  }),
  chv: ownPane('volatility', {
    chv: section('chv', {
      a2: interval(14, 100, 'chv_ema'),
      r5: interval(14, 100, 'chv_roc'),
      ...line('#1b5e76'),
    }),
  }),
  dem: ownPane('oscillators', {
    dem: section('dem', {
      a2: interval(13, 100),
      ...line('#69e0c4'),
      q1: color('#27997e', 'color_top'),
      r1: color('#7e7e7e', 'color_bottom'),
    }),
  }),
  dpo: ownPane('oscillators', {
    dpo: section('dpo', { a2: interval(21, 150), p1: applyTo(), ...line('#D13F20') }),
  }),
  dmi: ownPane('trend', {
    adx: section('adx', { a2: interval(14, 50), ...colorFirst('#008080') }),
    di_plus: section('di_plus', line('#63A822', 1)),
    di_min: section('di_min', line('#D13F20', 1)),
  }),
  env: overPrices('oscillators', {
    env: section(
      'env',
      {
        a2: interval(14, 100),
        f2: decimal('deviation', 1, [0.1, 100], 1, 1),
        p1: applyTo(),
        q1: color('#D13F20'),
        r1: color('#2974CC'),
      },
      { j1: width(), k1: dash() },
    ),
  }),
  ema: overPrices('trend', {
    ema: section('ema', { a2: interval(14, 2000), p1: applyTo(), ...line('#63A822') }),
  }),
  fract: overPrices('trend', {
    fract: section('fract', { q1: color('#9ac1f0', 'color_up'), r1: color('#ec9f8f', 'color_down') }),
  }),
  ichi: overPrices('trend', {
    d6: section('ichi_tenkan', { a2: interval(9, 150), ...colorFirst('#ff7777') }),
    e6: section('ichi_kijun', { a2: interval(26, 150), ...colorFirst('#0f86c4') }),
    h6: section('ichi_senkou', { a2: interval(52, 150) }),
    f6: section('ichi_chinkou', line('#79d585')),
    g6: section('ichi_kumo', {
      ...dashAndWidth(),
      q1: color('#ffa9aa', 'color1'),
      r1: color('#bff1c5', 'color2'),
      q4: alpha(0.3, { shade: '#000000' }),
    }),
  }),
  macd: ownPane('oscillators', {
    macd: section('macd', {
      z3: interval(12, 100, 'ema1'),
      a4: interval(26, 100, 'ema2'),
      ...dashAndWidth(),
      p1: applyTo(),
      i1: color('#bff1c5'),
      q4: alpha(0.7, { follows: 'macd/i1' }),
    }),
    signal: section('signal', {
      a2: interval(9, 100),
      ...colorFirst('#c14747'),
      q4: alpha(0.7, { follows: 'signal/i1' }),
    }),
    histogram: section('histogram', { q1: color('#63A822'), r1: color('#6C5E6D') }),
  }),
  mfi: ownPane('volumes', {
    mfi: section('mfi', {
      a2: interval(14, 150),
      i1: color('#F03C95'),
      q1: color('#C0C0C0', 'color1'),
      r1: color('#C0C0C0', 'color2'),
      ...dashAndWidth(),
    }),
  }),
  mtm: ownPane('oscillators', {
    mtm: section('mtm', { a2: interval(14, 150), p1: applyTo(), ...line('#FF0066') }),
  }),
  obv: ownPane('volumes', { obv: section('obv', { ...line('#FF1E90'), p1: applyTo() }) }),
  psar: overPrices('trend', {
    psar: section('psar', {
      d2: decimal('step', 0.02, [0.01, 1], 0.01, 2),
      c2: decimal('max', 0.1, [0.1, 1], 0.1, 1),
      q1: color('#6C5E6D', 'color1'),
      r1: color('#003300', 'color2'),
    }),
  }),
  pvi: ownPane('volumes', { pvi: section('pvi', line('#00CFE7')) }),
  rsi: ownPane('oscillators', {
    rsi: section('rsi', {
      a2: interval(14, 150),
      g2: integer('level', 30, 1, 50),
      ...dashAndWidth(),
      p1: applyTo(),
      i1: color('#63A822'),
      q1: color('rgb(80,118,155)', 'color1'),
      r1: color('rgb(219,53,53)', 'color2'),
      q4: alpha(0.3, { shade: '#000000' }),
    }),
  }),
  sma: overPrices('trend', {
    sma: section('sma', { a2: interval(10, 2000), p1: applyTo(), ...line('#D13F20') }),
  }),
  stoh: ownPane('oscillators', {
    perc_k: section('perc_k', {
      a2: interval(14, 100),
      j2: integer('slowing', 1, 1, 50),
      ...line('#008080'),
    }),
    perc_d: section('perc_d', { a2: interval(3, 50), ...colorFirst('#D13F20', 2) }),
  }),
  stddev: ownPane('volatility', {
    stddev: section('stddev', { a2: interval(14, 100), p1: applyTo(), ...line('#fdbe5c') }),
  }),
  tvi: ownPane('volumes', {
    tvi: section('tvi', {
      o5: decimal('mtv', 0.05, [0, Number.MAX_VALUE], 0.01, 2),
      p1: applyTo(),
      ...line('#a06b16'),
    }),
  }),
  vol: ownPane('volumes', { vol: section('vol', { i1: color('#63A822') }) }),
  vo: ownPane('volumes', {
    vo: section('vo', {
      l5: interval(26, 150, 'vo_ema1'),
      m5: interval(9, 150, 'vo_ema2'),
      ...line('#8c3636'),
    }),
  }),
  vroc: ownPane('volumes', {
    vroc: section('vroc', { a2: interval(14, 150), ...colorFirst('#E16A0C') }),
  }),
  will: ownPane('oscillators', {
    will: section('will', { a2: interval(14, 50), ...colorFirst('#00FFFF') }),
  }),
  zz: overPrices('trend', {
    zz: section('zz', {
      s5: interval(14, 150, 'zz_depth'),
      t5: decimal('deviation', 14, [0.1, 150], 1, 1),
      u5: interval(14, 150, 'zz_back'),
      ...colorFirst('#36afdc'),
    }),
  }),
  vwap: overPrices('trend', {
    vwap: section('vwap', { ...colorFirst('#ffbf00'), p1: applyTo(), ti: timeInterval() }),
  }),
  fi: ownPane('oscillators', {
    fi: section('fi', {
      p1: applyTo(),
      a2: interval(13, 150),
      ma: movingAverage(),
      ...colorFirst('#8f0ce1'),
    }),
    zl: section('zl', colorFirst('#606060', 3)),
  }),
  dch: overPrices('trend', {
    dch: section('dch', { a2: interval(20, 100) }),
    udl: section('udl', {
      ...line('#37AFA9'),
      u3: color('#37AFA9', 'fillcolor'),
      q4: alpha(0.1, { follows: 'line/u3' }),
    }),
    line: section('line', line('#3324A9')),
  }),
  pp: overPrices('trend', {
    pivot: section('pivot', line('#758a9b', 0, 3)),
    res1: section('res1', line('#04ff00')),
    res2: section('res2', line('#32d234', 1)),
    res3: section('res3', line('#3eb272', 2)),
    sup1: section('sup1', line('#ff0000')),
    sup2: section('sup2', line('#dd143e', 1)),
    sup3: section('sup3', line('#b22020', 2)),
  }),
};

/** `u1` and `v1` list the indicators on the chart: over the prices, and in panes of their own. */
export const indicators: SettingObject = {
  t1: ['trend', 'oscillators', 'volumes', 'volatility'],
  q: Object.keys(templates),
  u1: [],
  v1: [],
  ...Object.fromEntries(
    Object.entries(templates).map(([code, settings]) => [code, { w1: code, x1: code, ...settings }]),
  ),
};
