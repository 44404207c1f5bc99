/*
 * Tests the settings editor through its rendered buttons, with a fake chart store that records the
 * calls. The cases cover the delay before a change is written, the immediate write on switching
 * tabs or closing, the reset that discards pending changes, and the rows made from the settings.
 * Time is faked, so each case moves the clock itself.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { LOGGER } from '@core/tokens';
import { ChartStoreService } from '../chart-store.service';
import { ChartSettingsInfoComponent } from './chart-settings-info.component';

const integer = (x: string, y: number) => ({ w: 1, x, y, b2: 1, c2: 150 });
/**
 * Holds one case of each kind that matters: two tabs, two colors with the same x, and n9 with a w
 * that no input handles.
 */
const settings = {
  w1: 'rsi',
  x1: 'rsi',
  y1: '0',
  z1: 'oscillators',
  h: ['rsi', 'zones'],
  rsi: {
    p: 'rsi',
    q: ['a2', 'q1', 'r1', 'n9'],
    a2: integer('interval', 14),
    q1: { w: 0, x: 'color', y: '#F45958' },
    r1: { w: 0, x: 'color', y: '#0F8AC8' },
    n9: { w: 9, x: 'memo', y: '' },
  },
  zones: { p: 'zones', q: ['g2'], g2: integer('level', 30) },
};

describe("an indicator's settings", () => {
  // The defaults differ from the stored settings in z1 alone, which is enough for isDefault to be
  // false.
  const chart = {
    selectedChartIndicators$: of(new Map([['rsi0', settings]])),
    defaultChartIndicatorsForSelected$: of(new Map([['rsi', { ...settings, z1: 'trend' }]])),
    updateChartIndicator: vi.fn(),
    resetChartIndicator: vi.fn(),
  };
  const error = vi.fn();

  // The mocks are shared by all cases, so their calls are cleared before each one.
  beforeEach(() => {
    vi.useFakeTimers();
    vi.clearAllMocks();
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: ChartStoreService, useValue: chart },
        { provide: LOGGER, useValue: { error } },
      ],
    });
  });
  afterEach(() => vi.useRealTimers());

  function open() {
    const fixture = TestBed.createComponent(ChartSettingsInfoComponent);
    // Both inputs are required and read in ngOnInit, so they must be set before the first
    // detectChanges.
    fixture.componentRef.setInput('settings', settings);
    fixture.componentRef.setInput('indicatorKey', 'rsi0');
    fixture.detectChanges();
    const page = fixture.nativeElement as HTMLElement;
    // Takes the first button whose aria-label, or else its text, contains the given part. No
    // translations are loaded, so the keys themselves can be searched for.
    const press = (text: string) => {
      const buttons = [...page.querySelectorAll<HTMLElement>('button, ion-button')];
      buttons.find((one) => (one.getAttribute('aria-label') ?? one.textContent).includes(text))!.click();
      fixture.detectChanges();
    };
    return { page, press, close: () => fixture.destroy() };
  }
  // Returns the calls so far and empties the record, so each expectation sees only what was
  // written since the last one.
  const written = () => chart.updateChartIndicator.mock.calls.splice(0);

  it('reach the chart once they rest', () => {
    const { press } = open();
    for (let tap = 0; tap < 6; tap++) press('chart.settings.more');
    vi.advanceTimersByTime(499);
    expect(written()).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(written()).toEqual([['s1.rsi0.rsi.a2', 20]]);
    // Back to the initial 14. It must still be written, because the chart was last told 20.
    for (let tap = 0; tap < 6; tap++) press('chart.settings.less');
    vi.advanceTimersByTime(500);
    expect(written()).toEqual([['s1.rsi0.rsi.a2', 14]]);
  });

  it('reach it at once when the client goes on, unless he resets them', () => {
    const first = open();
    first.press('chart.settings.more');
    first.press('zones');
    // 14 + 1, written by the change of tab without any advance of the clock. Closing then writes
    // the other tab, 30 - 1.
    expect(written()).toEqual([['s1.rsi0.rsi.a2', 15]]);
    first.press('chart.settings.less');
    first.close();
    expect(written()).toEqual([['s1.rsi0.zones.g2', 29]]);

    const second = open();
    second.press('chart.settings.more');
    second.press('chart.default');
    second.close();
    vi.advanceTimersByTime(500);
    expect([written(), chart.resetChartIndicator.mock.calls]).toEqual([[], [['rsi0']]]);
  });

  it('have a row each, but for those that nobody can edit', () => {
    const { page } = open();
    const labels = [...page.querySelectorAll('[role=tablist] ~ div .grid > span')].map(
      (row) => row.textContent,
    );
    // The second color gets its control key appended, as its plain name is already taken. n9 has
    // no row and is logged instead.
    expect(labels).toEqual(['interval', 'color', 'color_r1'].map((key) => `chart.settings.common.${key}`));
    expect(error).toHaveBeenCalledWith('Error: Unknown input component type w=9');
  });
});
