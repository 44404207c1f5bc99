/*
 * Builds the chart's state, the pages that set its look, and what an instrument laid over the pane
 * begins with. `section` makes each page and records the order of its items, and the page then
 * goes under a key of `appearance`. Five of these pages also stand in the template of the added
 * instruments, so both places hold the very same objects until the tree is copied or written out
 * as JSON.
 */
import type { SettingObject } from '../node';
import { applyTo, color, dash, flag, options, section, width } from './items';

/** Symbol, period, type and zoom of the chart, which the host and the engine write. */
export const state: SettingObject = {
  q3: 'BTCUSD',
  q6: 'NVDA',
  w8: '',
  c: 240,
  d: 0,
  e: 125,
  l6: 0,
  f: [],
};

const liveLines = section('i', {
  s: flag('bid', 1),
  t: color('#2974CC', 'bid_color'),
  u: flag('ask', 0),
  v: color('#D13F20', 'ask_color'),
});

const candles = section('l', {
  l1: color('#9ac1f0', 'color_candle_up'),
  m1: color('#5e9de6', 'color_candle_up_border'),
  n1: color('#ec9f8f', 'color_candle_down'),
  o1: color('#d37f6e', 'color_candle_down_border'),
});

const bars = section('m', { i1: color('#2974CC'), j1: width() });

/**
 * Begins 4 wide and follows series 0, the close, whereas `area` and `bars` begin at width 1.
 */
const line = section('n', { p1: applyTo(), i1: color('#2974CC'), j1: width(4), k1: dash() });

const area = section('o', {
  p1: applyTo(),
  q1: color('#2974CC', 'fillcolor'),
  r1: color('#2974CC'),
  j1: width(),
  k1: dash(),
});

/**
 * The third argument holds values that can be read, such as `g.j.bt`, but that are absent from
 * `q`, so the page does not list them. `e1` and `e9` share a label and a default yet are stored
 * apart: setting one leaves the other.
 */
const general = section(
  'j',
  {
    z: color('#FFFFFF', 'color_plot'),
    a1: color('#c6c9cc', 'color_axis'),
    b1: color('#f0f0f0', 'color_grid'),
    c1: color('#FFFFFF', 'color_margin'),
    d1: color('#555555', 'color_text'),
    e1: color('#616873', 'color_cursor_color'),
    e9: color('#616873', 'color_cursor_color'),
    f1: color('#FFFFFF', 'color_cursor_text_color'),
    h2: color('rgba(103,160,190,0.4)', 'ruler_fill'),
    s3: color('#b3b3b3', 'quote_sessions_color'),
    r3: flag('quote_sessions', 0),
    u3: color('rgba(231,232,230,0.5)', 'watermark'),
    g1: flag('loupe', 1),
    h1: flag('legend', 1),
    sd: flag('show_deals', 1),
    so: flag('show_orders', 1),
  },
  {
    e8: color('#777777', 'color_order_price_color'),
    bt: color('#4489ed', 'buy_trade_color'),
    st: color('#f86c43', 'sell_trade_color'),
    pc: color('#00cf98', 'profit_trade_color'),
    lc: color('#f25958', 'loss_trade_color'),
    lg: flag('lt', 1),
  },
);

/** The lines of a chart that shows single prices instead of bars. */
const priceLines = section('t6', {
  s8: flag('bid', 1),
  bc: color('#2974CC', 'bid_color'),
  s9: flag('ask', 0),
  a9: color('#D13F20', 'ask_color'),
  d4: flag('deal', 0),
  dc: color('#9ac1f0', 'deal_color'),
});

/**
 * `h` gives the order of the pages and is written by hand, so a new page has to be entered there
 * as well as under its key.
 */
export const appearance: SettingObject = {
  h: ['i', 'j', 'k', 'l', 'm', 'n', 'o', 't6'],
  i: liveLines,
  j: general,
  k: section('k', { s4: flag('show', 1), i1: color('#2971DE') }),
  l: candles,
  m: bars,
  n: line,
  o: area,
  t6: priceLines,
};

/** Other instruments over the same pane; `e7` is what each of them begins with. */
export const additionalInstruments: SettingObject = {
  e7: {
    h7: section('h7', {
      d: options('chart_type', 'CHART_TYPE_LINE', [
        'CHART_TYPE_CANDLES',
        'CHART_TYPE_BARS',
        'CHART_TYPE_LINE',
        'CHART_TYPE_AREA',
      ]),
    }),
    g: { h: ['l', 'm', 'n', 'o', 'i'], l: candles, m: bars, n: line, o: area, i: liveLines },
  },
  g7: {},
};
