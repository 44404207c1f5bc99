// @vitest-environment jsdom
import { mergeLiveTick } from '../../model/data/bars';
import type { SettingObject } from '../../model/settings/node';
import { scriptsAtHand } from '../../page/scripts-at-hand';
import { readExtension } from '../../plot/drawings/tools/lines';
import { TAMode } from '../../plot/drawings/ta-mode';
import { errors, MINUTE } from '../test-chart';
import * as tools from './main';
import { chart, storedLine } from './test-drawings';

describe('stored drawings', () => {
  // Drawing a has no anchors and the second anchor of c is empty, so neither gets as far as a
  // layer. Drawing d does load, and its r7 fails only when it is drawn.
  it('load without the damaged ones, and one that fails to draw takes no other along', () => {
    const { objects, written, click } = chart({
      a: { w: 'h3' },
      b: { ...storedLine(560, 570), w: 'i6', j6: { y: 'Sideways' } },
      c: storedLine(560, 570, { e3: [{ f3: 1 }, {}] }),
      d: storedLine(560, 570, { r7: { y: 'yes' } }),
      h34: { ...storedLine(560, 570), w: 'i3', y2: { y: '<[U8364]> <b>' } },
    });
    expect(objects().map(({ id, name }) => `${id} ${name}`)).toEqual(['d ta_line', 'h34 ta_h_line']);
    // 8364 is the decimal character code of the euro sign. The tag after it is drawn as plain
    // text.
    expect(written()).toContain('€ <b>');
    // The level line comes after the failing one in the list, and still has to take a click.
    click([300, objects()[1].anchors[0].getY()]);
    expect(objects()[1].mode).toBe(TAMode.SELECTED);
    expect(errors[0]).toMatch(/^TAlayer: d: /);
  });

  it('come also when their tools were refused at first', async () => {
    // The first load answers null, the second gives the tools.
    const answers = [null, tools];
    const drawings = {
      exports: null as typeof tools | null,
      load: () => Promise.resolve((drawings.exports = answers.shift() ?? null)),
    };
    const { objects } = chart({ h30: storedLine(560, 570) }, { ...scriptsAtHand, drawings });
    // The clock is faked, so nothing that waits for a timer happens until it is moved on. The
    // async form also lets promises settle between timers.
    await vi.advanceTimersByTimeAsync(60_000);
    expect(objects()).toHaveLength(1);
  });

  it('keep a time before the loaded bars, and their slope', () => {
    const { objects, stored } = chart({ h30: storedLine(10, 570) });
    const [line] = objects();
    // 570 - 10 = 560 bars, although minute 10 lies before the first loaded bar.
    expect(line.anchors[1].getBar() - line.anchors[0].getBar()).toBe(560);
    line.onPreferenceChanged('', 'i1', '#ff0000');
    expect(stored()['h30']['e3']).toEqual([
      { f3: 10 * MINUTE, m7: 0, n7: 1, g3: 11 },
      { f3: 570 * MINUTE, m7: 560, n7: 1, g3: 15 },
    ]);
  });

  // Minute 605 is six bars after the newest, 599. The tick at minute 3000 becomes bar 600, so both
  // distances shrink by one: -9 to -10 and 6 to 5. Looked up by time alone, minute 605 would fall
  // between bars 599 and 600.
  it('keep their place beyond the newest bar when the market opens again after a weekend', () => {
    const { objects, store, view } = chart({ h30: storedLine(590, 605) });
    const bars = () => objects()[0].anchors.map((anchor) => anchor.getBar() - store.lastBarIndex);
    expect(bars()).toEqual([-9, 6]);
    mergeLiveTick(store, 3000 * MINUTE, 12, 1);
    view.onLiveData();
    view.requestRebuild();
    expect(bars()).toEqual([-10, 5]);
  });

  it.each([601, 603, 3000])('keep their slope when the next bar has come unseen, at minute %d', (next) => {
    const { objects, store, view } = chart({ h30: storedLine(590, 605) });
    const length = () => objects()[0].anchors[1].getBar() - objects()[0].anchors[0].getBar();
    objects()[0].save();
    for (let i = 0; i < 10; i++) mergeLiveTick(store, (next + i) * MINUTE, 12, 1);
    view.requestRebuild();
    expect(length()).toBe(15);
  });

  // The second anchor stands 26 bars beyond the newest one, and the rebuild has to find it there
  // again: 625 - 590 = 35.
  it('keep their slope when the chart is zoomed in, and then built anew', () => {
    const { objects, view } = chart({ h30: storedLine(590, 625) });
    const length = () => objects()[0].anchors[1].getBar() - objects()[0].anchors[0].getBar();
    for (let i = 0; i < 6; i++) view.range.zoom(2);
    view.requestRebuild();
    expect(length()).toBe(35);
  });

  it('keep the minutes at which they were drawn while they are changed on longer bars', () => {
    const day = 1440 * MINUTE;
    // Neither time is the start of a daily bar: they lie 37 and 11 minutes into their days.
    const drawn = [590 * day + 37 * MINUTE, 605 * day + 11 * MINUTE].map((f3) => ({ f3, g3: 12 }));
    const { objects, store, stored, view } = chart({ h30: { w: 'h3', e3: drawn } }, scriptsAtHand, 1440);
    // The bars come a minute apart, so each time is multiplied in place to put them a day apart.
    // The placeholders' times are then filled in again to match.
    store.timeStamps.forEach((time, i, times) => (times[i] = time * 1440));
    store.fillPlaceholderTimes();
    view.requestRebuild();
    mergeLiveTick(store, 600 * day, 12, 1);
    view.onLiveData();
    objects()[0].onPreferenceChanged('', 'i1', '#ff0000');
    // Saving adds further keys to an anchor, hence the loose match. The times must not be rounded
    // to the start of the day.
    expect(stored()['h30']['e3']).toMatchObject(drawn);
  });

  // In the second row r7 is there without a value and turns the first end off, while the missing
  // s7 leaves the second one on.
  it.each<[SettingObject, boolean[]]>([
    [{}, [true, true]],
    [{ r7: {} }, [false, true]],
    [{ m2: { y: 0 }, s7: { y: 1 } }, [false, true]],
    [{ r7: { y: 0 }, s7: {} }, [false, false]],
  ])('go on beyond their ends as %j tells', (more, extension) => {
    const { objects, settings } = chart({ h30: storedLine(560, 570) });
    // Null clears the keys that a row doesn't name, so that nothing but the row decides.
    for (const key of ['m2', 'r7', 's7']) settings.putAtPath(`k2.a=b.u1.h30.${key}`, more[key] ?? null);
    settings.clearCache();
    expect(readExtension(objects()[0].node)).toEqual(extension);
  });

  it('are not overwritten by a new one, which begins with what was made the default', () => {
    const { draw, objects, storage, stored } = chart({ h31: storedLine(560, 570, { i1: { y: '#123456' } }) });
    objects()[0].onPreferenceChanged('', 'o2', true);
    expect(draw('CHART_DRAW_LINE').id).toBe('h32');
    expect(stored()['h32']['i1']).toMatchObject({ y: '#123456' });
    // The defaults are kept for the kind of drawing, without the anchors of the line they were
    // taken from.
    expect(JSON.parse(storage.getObj('k2.h3')!)).not.toHaveProperty('e3');
  });
});
