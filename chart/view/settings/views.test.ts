// @vitest-environment jsdom
import { everyControl } from '../../page/every-control';
import { defaultSettings } from '../../model/settings/default-settings';
import { copyOf, isObject, type SettingNode, type SettingObject } from '../../model/settings/node';
import { element } from '../kit/elements';
import { type } from '../kit/test-input';
import { chart, errors } from '../test-chart';
import { LABELS } from './labels';
import { PreferenceTable } from './preference-table';
import type { PreferenceSubject } from './subjects';

const { s1: indicators, k2: tools } = defaultSettings as Record<string, Record<string, SettingObject>>;
const CHART = { kind: 'chart', tab: 0 } as const;
const SMA = { kind: 'indicator', id: 'sma0' } as const;

/**
 * The spread is shallow: a field in more replaces the whole field of the default record, nested
 * objects included.
 */
const withSma = (more: SettingObject = {}) => ({
  s1: { u1: ['sma0'], sma0: { ...indicators['sma'], ...more } },
});
/**
 * Replaces the list of groups by a single one, so the dialog shows no controls but those under
 * test.
 */
const withSection = (group: SettingObject) => withSma({ h: ['controls'], controls: group });

async function open(subject: PreferenceSubject, own: SettingObject = {}) {
  const made = chart(own);
  onTestFinished(() => made.view.destroy());
  await made.view.preferences.show(subject);
  return made;
}

const all = (selector: string) => [...document.querySelectorAll<HTMLInputElement>(selector)];
/**
 * The index tells fields with the same label apart, as with the second Width of an instrument.
 */
const field = (label: string, index = 0) => all(`[aria-label="${label}"]`)[index];
const press = (key: string) => (input: HTMLElement) =>
  input.dispatchEvent(new KeyboardEvent('keydown', { key }));
const next = press('ArrowDown');

it('has a text for all that the default settings name', () => {
  // Walks every depth and takes x, p and x3 of each object on the way. The flat call opens those
  // that hold a list, and a plain value ends the descent with nothing.
  const names = (node: SettingNode): SettingNode[] =>
    isObject(node) ? [node['x'], node['p'], node['x3'], ...Object.values(node).flatMap(names)].flat() : [];
  // One capitalised word such as Width passes without an entry in LABELS; a name with a space, a
  // digit or a small first letter needs one.
  const hasText = (name: string) => name in LABELS || /^[A-Z][a-z]+$/.test(name);
  expect(names(defaultSettings).filter((name) => typeof name === 'string' && !hasText(name))).toEqual([]);
});

it.each([
  ...Object.keys(indicators)
    .filter((id) => indicators[id]['w1'])
    .map((id) => ['indicator', id] as const),
  ...Object.keys(tools)
    .filter((id) => tools[id]['w'])
    .map((id) => ['drawing', id] as const),
])('opens for the %s %s on its first tab, and changes nothing by that', async (kind, id) => {
  const { view, settings } = chart();
  // The record has to exist before the settings are compared. A copy is put in, so that the
  // default record, which other cases read too, cannot be changed through it.
  if (kind === 'drawing') settings.putAtPath(`k2.BTCUSD.u1.${id}`, copyOf(tools[id]));
  const before = String(settings);
  const listener = { onPreferenceChanged: vi.fn() };
  // One object carries the fields of both kinds, so the same call serves indicators and drawings.
  await view.preferences.show({ kind, id, paneKey: 'u1', listener, anchors: [] });
  expect(all('.omx-active:first-child')).toHaveLength(1);
  view.destroy();
  // Compared after the view is destroyed, so that a write made while closing would be noticed too.
  expect([String(settings), listener.onPreferenceChanged.mock.calls, errors]).toEqual([before, [], []]);
});

// Each row holds the label, the key in the section, the action, what must land in y, and what the
// host is told as text. The last two differ for constants: Average stores 1 and tells EMA.
it.each<[string, string, (input: HTMLInputElement) => unknown, SettingNode, string]>([
  [
    'Colour',
    'c0',
    (swatch) => [swatch.click(), all('.color_0')[0].click()],
    'rgba(0,0,0,0.7)',
    'rgba(0,0,0,0.7)',
  ],
  ['Period', 'c1', (input) => type(input, '21'), 21, '21'],
  ['Width', 'c2', next, 3, '3'],
  ['Dash', 'c3', press('ArrowUp'), 3, 'CHART_DASH_3'],
  ['Price', 'c4', next, 1, 'openData'],
  ['Show', 'c5', (input) => input.click(), 0, 'false'],
  ['Step', 'c6', (input) => type(input, '0.02', 'ArrowUp'), 0.03, '0.03'],
  [
    'Text',
    'c7',
    (input) => [type(input, '€'), input.dispatchEvent(new Event('change'))],
    '<[U8364]>',
    '<[U8364]>',
  ],
  ['Direction', 'c8', next, 'ToDown', 'ToDown'],
  ['Font', 'c10', next, 'trebuchet ms', 'trebuchet ms'],
  ['Opacity', 'c11', press('ArrowRight'), 0.35, '0.35'],
  ['Reset every', 'c12', next, 1, 'Week'],
  ['Average', 'c13', next, 1, 'EMA'],
])(
  'a change of "%s" reaches the record, the host and the panes',
  async (label, key, change, stored, told) => {
    const { view, settings, storage } = await open(SMA, withSection(everyControl));
    const tracked = vi.spyOn(view.environment, 'trackEvent');
    const { mainPane } = view;
    change(field(label));
    expect(settings.getNode(`s1.sma0.controls.${key}.y`)).toBe(stored);
    expect(tracked.mock.calls).toEqual([['Chart option changed', key, told]]);
    // An indicator is stored as one piece, so the host's copy must equal the whole record and not
    // just the changed item.
    expect(JSON.parse(storage.getObj('s1.sma0')!)).toEqual(settings.getNode('s1.sma0'));
    // The rebuild waits for a microtask, and one awaited promise lets it run. It replaces the main
    // pane but leaves the dialog open.
    await Promise.resolve();
    expect([view.mainPane === mainPane, view.isDialogOpen]).toEqual([false, true]);
  },
);

it('leaves no timer running', async () => {
  const { view } = await open(SMA, withSection(everyControl));
  // Only timers started from here on are counted, so the dialog is shown a second time under the
  // fake clock.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  await view.preferences.show(SMA);
  field('Font').click();
  vi.advanceTimersByTime(1000);
  view.closePreferences();
  vi.advanceTimersByTime(1);
  expect(vi.getTimerCount()).toBe(0);
});

it('allows a long average whatever an older record says', async () => {
  const { settings } = await open(
    SMA,
    withSma({
      sma: {
        ...(indicators['sma']['sma'] as SettingObject),
        a2: { w: 1, x: 'interval', y: 10, b2: 1, c2: 100 },
      },
    }),
  );
  // 1500 lies far above the 100 in this record's c2, and still has to be stored unchanged.
  type(field('Period'), '1500');
  expect(settings.getSettingInt('s1.sma0.sma.a2')).toBe(1500);
});

it('shows only the label of an unknown type', async () => {
  // The key gone has no record and gives no row, while type 14 gives a row without a control.
  // Plain objects inherit a member called constructor, so a careless lookup of the label would
  // find a function instead of text.
  await open(SMA, withSection({ q: ['gone', 'odd'], odd: { w: 14, x: 'constructor' } }));
  expect(all('td').map((cell) => cell.innerHTML)).toEqual(['constructor']);
});

it.each([
  { w: 1, y: 1, b2: 0 },
  { w: 0, y: 'rgba(1,2,3,.)' },
])('logs a view with the record %o, and opens nothing', async (odd) => {
  // One record that cannot be shown stops the whole dialog: a single error is logged, no subject
  // is kept, and neither a popup nor a style element stays in the page.
  const { view } = await open(SMA, withSection({ q: ['odd'], odd }));
  expect([errors.length, view.preferences.subject, all('.omx-popup, style')]).toEqual([1, null, []]);
});

it('leaves a layout switch to the terminal, whose rebuild closes the dialog only later', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const { view, storage } = await open(CHART);
  const told = vi.spyOn(view.environment, 'onLayoutSwitchChanged');
  const { mainPane } = view;
  // This switch is s4, and its partner is off in the defaults, so the terminal is told instead of
  // a rebuild being scheduled.
  field('Show').click();
  await Promise.resolve();
  expect([view.mainPane === mainPane, told.mock.calls, storage.getObj('g.k.s4.y')]).toEqual([
    true,
    [[false]],
    '0',
  ]);
  // The waits add up to 499 ms, during which a rebuild spares the dialog. The one millisecond
  // after the loop makes it 500, and then a rebuild closes it.
  for (const wait of [0, 499]) {
    vi.advanceTimersByTime(wait);
    view.requestRebuild();
    expect(view.isDialogOpen).toBe(true);
  }
  vi.advanceTimersByTime(1);
  view.requestRebuild();
  expect(view.isDialogOpen).toBe(false);
});

it('has a view for an additional instrument', async () => {
  const { view, settings, storage } = await open(CHART, { b: { d7: ['SAP=de'] } });
  settings.putAtPath('c7.g7.SAP=de.g.n.j1.y', 4);
  await view.preferences.show({ kind: 'instrument', symbol: 'SAP=de' });
  expect(all('[role=tab]').map((tab) => tab.textContent)).toEqual([
    'SAP.de',
    'Candles',
    'Bars',
    'Line',
    'Area',
    'Bid and ask',
  ]);
  const { mainPane } = view;
  next(field('Width', 1));
  await Promise.resolve();
  // A line width needs no more than a redraw, so the main pane is still the same object; the chart
  // type below replaces it.
  expect([view.mainPane === mainPane, storage.getObj('c7.g7.SAP=de.g.n.j1.y')]).toEqual([true, '2']);
  next(field('Chart type'));
  await Promise.resolve();
  // Values are stored as JSON, which is why a string keeps its quotes here.
  expect([view.mainPane === mainPane, storage.getObj('c7.g7.SAP=de.h7.d.y')]).toEqual([
    false,
    '"CHART_TYPE_AREA"',
  ]);
});

it('in mobile mode opens only for a drawing, which hears of what is not stored too', async () => {
  const { view, settings } = chart({ hp: { mm: { y: 1 } } });
  settings.putAtPath('k2.BTCUSD.u1.p30', copyOf(tools['p3']));
  view.showPreferences(CHART);
  expect(view.preferences.subject).toBeNull();
  const onPreferenceChanged = vi.fn();
  view.showPreferences({
    kind: 'drawing',
    paneKey: 'u1',
    id: 'p30',
    listener: { onPreferenceChanged },
    anchors: [],
  });
  await Promise.resolve();
  type(field('Text'), 'a\n<b>');
  field('Use as default').click();
  expect(onPreferenceChanged.mock.calls).toEqual([
    ['k2.BTCUSD.u1.p30.o4.y2', 'y2', 'a\n<b>'],
    ['k2.BTCUSD.u1.p30.p4.o2', 'o2', true],
  ]);
  // The tick was told to the listener as true, yet the record keeps its 0: this control reports a
  // change without anything to store.
  expect(settings.getNode('k2.BTCUSD.u1.p30.p4.o2.y')).toBe(0);
  // A rebuild closes the dialog of this drawing, whereas that of an indicator stays open through
  // one.
  view.scheduleRebuild();
  await Promise.resolve();
  expect(view.isDialogOpen).toBe(false);
});

// The numbers are the column spans of the cells in each row, a label taking 1 and a control as
// many as its item asks for. In the second case the first item stays alone as 1 1, because the
// next needs 1 + 3. The third is alone as well, but being in a later row it gets a filler of 2 to
// make four.
it.each([
  ['pairs', [1, 1, 1], ['1 1 1 1', '1 1']],
  ['wide items, and fills only later rows', [1, 3, 1, 3], ['1 1', '1 3', '1 1 2', '1 3']],
])('lays out %s', (_, spans, rows) => {
  const table = new PreferenceTable();
  table.layoutGroup(spans.map((columns) => ({ label: 'a', control: element('i'), columns, rows: 1 })));
  expect(
    [...table.element.rows].map(({ cells }) => [...cells].map(({ colSpan }) => colSpan).join(' ')),
  ).toEqual(rows);
});
