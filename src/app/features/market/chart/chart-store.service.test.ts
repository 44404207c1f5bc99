import { TestBed } from '@angular/core/testing';
import { ActionsSubject, provideStore, Store } from '@ngrx/store';
import { of } from 'rxjs';
import { indicatorsLimitReached, initChartIndicators, initChartSettings } from '@store/charts/actions';
import { chartReducer } from '@store/charts/reducer';
import { selectChartIndicators, selectChartSettings } from '@store/charts/selectors';
import { runtimeChecks } from '@store/runtime-checks';
import { ChartStoreService } from './chart-store.service';
import { ChartApiService } from './engine/chart-api.service';

const settings = { w1: 'sma', x1: 'sma', y1: '1', z1: 'trend', h: [] };

/**
 * The counter gives each added indicator its own key: sma0, sma1 and so on. `of(chart)` emits at
 * once, so the service's changes are done when its methods return.
 */
function setUp() {
  let count = 0;
  const chart = {
    addIndicator: (id: string) => (id === 'sma' ? { key: `s1.sma${count++}`, settings } : null),
    removeIndicator: vi.fn(),
    redrawChart: vi.fn(),
  };
  TestBed.configureTestingModule({
    providers: [
      provideStore({ chartState: chartReducer }, { runtimeChecks }),
      { provide: ChartApiService, useValue: { getUntilInitialized: () => of(chart) } },
    ],
  });
  const store = TestBed.inject(Store);
  // The list can be null before this, and `keys` reads it without a check.
  store.dispatch(initChartIndicators({ indicators: [] }));
  const indicators = store.selectSignal(selectChartIndicators);
  return { chart, store, service: TestBed.inject(ChartStoreService), keys: () => [...indicators()!.keys()] };
}

it('puts ten indicators on the chart at most', () => {
  const { chart, service, keys } = setUp();
  const refused = vi.fn();
  TestBed.inject(ActionsSubject).subscribe(({ type }) => type === indicatorsLimitReached.type && refused());
  // The unknown id takes no place. Ten of the eleven "sma" then go on as sma0 to sma9, and the
  // last is refused once.
  for (const id of ['unknown', ...Array<string>(11).fill('sma')]) service.addChartIndicator(id);
  expect(keys()).toHaveLength(10);
  expect(refused).toHaveBeenCalledOnce();
  // taken off by a double tap
  service.removeChartIndicator('sma3');
  service.removeChartIndicator('sma3');
  expect(chart.removeIndicator.mock.calls).toEqual([['sma3']]);
  expect(keys()).toHaveLength(9);
});

it('takes over the indicators that an earlier version kept for each instrument', () => {
  const { chart, store, service, keys } = setUp();
  // "sma" stands in both lists but is added once, and the engine doesn't know "gone", so only sma0
  // remains.
  const lists = new Map([
    ['TSLA.nq', { indicators: ['sma'] }],
    ['EURUSD', { indicators: ['sma', 'gone'] }],
  ]);
  store.dispatch(initChartSettings({ settings: lists }));
  service.transferIndicatorsFromStorage(chart as never);
  // The first run emptied the lists, so this one adds nothing and doesn't redraw: the count stays
  // at 1.
  service.transferIndicatorsFromStorage(chart as never);
  expect([keys(), chart.redrawChart.mock.calls.length]).toEqual([['sma0'], 1]);
  // Both instruments keep their entries; only the lists in them are emptied.
  expect([...store.selectSignal(selectChartSettings)().values()]).toEqual([
    { indicators: [] },
    { indicators: [] },
  ]);
});
