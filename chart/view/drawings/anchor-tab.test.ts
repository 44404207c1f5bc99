// @vitest-environment jsdom
import { scriptsAtHand } from '../../page/scripts-at-hand';
import { MINUTE } from '../test-chart';
import { chart, storedLine } from './test-drawings';

// Drives the settings form of a drawing through its real input fields and compares what the fields
// show with the time, bar and price of the anchors behind them. A drawing comes either from
// simulated presses or from a stored node, its settings open, and the cases go on after one
// awaited microtask. Values are then typed or stepped with the arrow keys.
describe('the anchor tab', () => {
  const fields = (label: string) => [
    ...document.querySelectorAll<HTMLInputElement>(`[aria-label='{${label}}']`),
  ];
  // Setting `value` from a script fires no event, so the change event has to be sent by hand.
  function enter(field: HTMLInputElement, value: string) {
    field.value = value;
    field.dispatchEvent(new Event('change'));
  }

  // 09:50 is 9 × 60 + 50 = 590 minutes after the epoch. The second corner keeps its price of -81
  // while the first one changes.
  it("takes a value below 0 in an indicator's pane, and moves the corner of a text", async () => {
    const { draw, stored } = chart();
    const [start, corner] = draw('CHART_DRAW_TEXT', [
      [100, 300],
      [200, 340],
    ]).anchors;
    await Promise.resolve();
    enter(fields('anchorPrice')[0], '-2.5');
    expect(stored('mtm0')['p30']['e3']).toMatchObject([{ g3: -2.5 }, { g3: -81 }]);
    enter(fields('anchorTime')[1], '01.01.1970 09:50');
    expect([corner.getTime(), start.getPrice()]).toEqual([590 * MINUTE, -2.5]);
  });

  // Months differ in length: February to March is 28 days here and March to April 31, so a fixed
  // step of 43200 minutes would miss the bars. The anchor starts at -1 from the last bar.
  it.each([
    [10080, '2026-02-02', '2026-02-09', '2026-02-16'],
    [43200, '2026-02-01', '2026-03-01', '2026-04-01'],
  ])('steps by one bar of %d minutes', async (period, ...days) => {
    const { draw, store, view } = chart({}, scriptsAtHand, period);
    const last = store.lastBarIndex;
    days.forEach((day, i) => (store.timeStamps[last - 2 + i] = Date.parse(day) / 1000));
    store.fillPlaceholderTimes();
    const [anchor] = draw('CHART_DRAW_HLINE', [[view.timeAxis.barToX(last - 1), 100]]).anchors;
    view.preferences.close();
    view.mainPane!.drawings!.objects[0].openSettings();
    await Promise.resolve();
    const [time] = fields('anchorTime');
    const step = (key: string) => {
      time.dispatchEvent(new KeyboardEvent('keyup', { key }));
      return anchor.getBar() - last;
    };
    expect(['ArrowDown', 'ArrowUp', 'ArrowUp'].map(step)).toEqual([-2, -1, 0]);
  });

  it('takes any price that a chart can have', async () => {
    const { objects } = chart({ h30: storedLine(560, 570) });
    const [anchor] = objects()[0].anchors;
    anchor.setPrice(21_000_000.5);
    objects()[0].openSettings();
    await Promise.resolve();
    const [price] = fields('anchorPrice');
    expect(price.value).toBe('21000000.50');
    price.dispatchEvent(new KeyboardEvent('keyup', { key: 'ArrowUp' }));
    expect(anchor.getPrice()).toBe(21_000_000.51);
  });

  // An entry in 1971 is not taken: the field returns to 09:30, which is minute 570.
  it('steps an anchor that lies before the bars, and shows its time again for one after them', async () => {
    const { objects } = chart({ h30: storedLine(10, 570) });
    objects()[0].openSettings();
    await Promise.resolve();
    const [first, second] = fields('anchorTime');
    first.dispatchEvent(new KeyboardEvent('keyup', { key: 'ArrowUp' }));
    enter(second, '01.01.1971 00:00');
    expect([first.value, second.value]).toEqual(['01.01.1970 00:11', '01.01.1970 09:30']);
  });
});
