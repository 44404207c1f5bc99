/*
 * Checks hit testing and snapping of a candle layer against a simple pane whose rows can be worked
 * out by hand. Both tests use bar 1, at column 10.
 */
import { Rect } from '../../ground/draw/geometry';
import { BaseDataStore } from '../../model/data/base-data-store';
import { fromWidth } from '../../model/range/segment-width';
import { PropertiesStore } from '../../model/settings/properties-store';
import type { LayerPane } from './base-box-layer';
import { CandleStickLayer } from './candle-stick-layer';

/** Bars stand 10 px apart, and a price of 0 at row 100. */
const pane: LayerPane = {
  timeAxis: { barToX: (bar) => 10 * bar, segmentWidth: fromWidth(10) },
  priceAxis: { valueToY: (value) => 100 - value, rect: new Rect() },
  settings: new PropertiesStore('{}'),
  formatValue: String,
};

const store = new BaseDataStore();
/**
 * Bar 1 opens at row 60, closes at row 40 and has its wick from row 30 to row 70.
 */
const prices = { openData: [20, 40], highData: [45, 70], lowData: [15, 30], closeData: [40, 60] };
// The layer looks up its series in its constructor, so the store has to be filled before.
for (const [name, values] of Object.entries(prices)) store.putSeries(name, values);
const layer = new CandleStickLayer({ pane, store, path: 'g' }, 'g.l');

it.each([
  ['its body', 12, 50, true],
  ['its wick', 10, 32, true],
  ['nothing beside the wick', 13, 30, false],
])('the pointer finds %s', (_name, x, y, isHit) => {
  expect(layer.hitTest(1, 1, 2, x, y) !== null).toBe(isHit);
});

it('an anchor jumps to the nearest of its prices', () => {
  const setPrice = vi.fn();
  // Row 37 is 3 pixels from the close at row 40 and 7 from the high at row 30, so the close of 60
  // wins.
  layer.snapAnchor({ getBar: () => 1, getX: () => 10, getY: () => 37, setPrice });
  expect(setPrice).toHaveBeenCalledWith(60);
});
