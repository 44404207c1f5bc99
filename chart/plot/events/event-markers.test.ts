// @vitest-environment jsdom
import { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { HistoryTableItemType, type CorporateEventTableItem } from '../../model/corporate-events';
import { chart } from '../../view/test-chart';
import { EventMarkersLayer } from './event-markers-layer';

const { Dividend, Split } = HistoryTableItemType;

/**
 * Sets up a chart with one bar to aim at, five before the last. Event dates are in milliseconds
 * and bar times in seconds, hence the factor 1000 in what it returns.
 */
function open(mobile: number, period = 1440) {
  const { view, drawn, store } = chart({ hp: { mm: { y: mobile } } }, period);
  const told: object[] = [];
  view.events.setEventShowHandler((event) => void told.push(event));
  const bar = store.lastBarIndex - 5;
  // Markers get their places only while the layer draws, so a drawing must come between setting
  // events and tapping.
  const show = (...items: CorporateEventTableItem[]) => {
    view.events.setCorporateEvents({ items, dividendLabel: 'D', earningsLabel: 'E', splitLabel: 'S' });
    drawn();
  };
  const x = view.timeAxis.barToX(bar);
  const tap = (aboveBottom: number) => {
    const y = view.mainPane!.plotRect.bottom - aboveBottom;
    // Where nothing is hit nothing happens, so a tap can also show that a place is empty.
    view.mainPane!.hitTest(x, y)?.onClick?.(x, y);
  };
  return { show, tap, told, date: store.timeStamps[bar] * 1000, oldest: store.timeStamps[0] * 1000 };
}

afterEach(() => vi.restoreAllMocks());

it('events of one day stand on one another, and each is told of once', () => {
  const { show, tap, told, date } = open(1);
  // One second before the bar still belongs to it, as daily bars take the first bar from the event
  // on. The first marker answers up to 26 above the bottom, the second up to 48, so the tap at 60
  // meets nothing.
  show({ kind: Split, id: 'a', date }, { kind: Dividend, id: 'b', date: date - 1000 });
  tap(12);
  tap(35);
  tap(60);
  expect(told).toEqual([
    { id: 'a', type: 'splits' },
    { id: 'b', type: 'dividends' },
  ]);
});

it('of events that cover one another the visible one is told of', () => {
  const { show, tap, told, date } = open(1);
  // Events of one bar would be stacked, so these two must fall on different bars to share the
  // lowest place. `hitTest` searches from the end, so the later one wins.
  show({ kind: Dividend, id: 'a', date: date - 60_000 }, { kind: Dividend, id: 'b', date });
  tap(12);
  expect(told).toEqual([{ id: 'b', type: 'dividends' }]);
});

it.each([
  // Mondays
  [10080, ['2026-03-02', '2026-03-09', '2026-03-16'], { '2026-03-11': 1, '2026-03-15': 1, '2026-03-16': 2 }],
  [43200, ['2026-01-01', '2026-02-01', '2026-03-01'], { '2026-01-31': 0, '2026-02-01': 1, '2026-02-28': 1 }],
])('with bars of %d minutes an event belongs to the one that covers its day', (period, opened, events) => {
  const { view, store } = chart({}, period);
  const seconds = (day: string) => Date.parse(day) / 1000;
  // Gives the last three real bars the opening days of the row; the numbers beside the events
  // count from the first of these three.
  opened.forEach((day, i) => (store.timeStamps[store.lastBarIndex - 2 + i] = seconds(day)));
  store.fillPlaceholderTimes();
  const x = vi.spyOn(view.timeAxis, 'barToX');
  for (const [day, bar] of Object.entries(events)) {
    // Forgets the calls for the day before, which could otherwise satisfy the check below.
    x.mockClear();
    const items = [{ kind: Dividend, id: 'a', date: Date.parse(day) }];
    view.events.setCorporateEvents({ items, dividendLabel: 'D', earningsLabel: 'E', splitLabel: 'S' });
    view
      .mainPane!.layers.find((layer) => layer instanceof EventMarkersLayer)!
      .draw(new DrawingCanvas(view.canvas));
    expect(x.mock.calls).toContainEqual([store.lastBarIndex - 2 + bar, true]);
  }
});

it('an event before the oldest bar waits for its own', () => {
  const { show, tap, told, date, oldest } = open(1);
  // Neither the first nor the last gets a marker: one lies a second before the oldest bar, the
  // other has no date, and NaN fails the comparison with the oldest time.
  show({ kind: Dividend, id: 'a', date: oldest - 1000 }, { kind: Dividend, id: 'b', date }, { kind: Split });
  tap(12);
  expect(told).toEqual([{ id: 'b', type: 'dividends' }]);
});

it.each([
  [1, 240, false],
  [1, 1440, true],
  [1, 10080, false],
  [0, 240, false],
  [0, 10080, true],
])('on a phone (%d) with bars of %d minutes they show: %s', (mobile, period, shown) => {
  const { view } = chart({ hp: { mm: { y: mobile } } }, period);
  expect(view.mainPane!.layers.some((layer) => layer instanceof EventMarkersLayer)).toBe(shown);
});
