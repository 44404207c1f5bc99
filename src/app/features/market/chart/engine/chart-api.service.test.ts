/*
 * Tests how the one chart is made, shared, shown as missing and put into a mode, with a bare
 * object in place of the window and a script loader that fails. Fake timers drive the retries, so
 * each test moves the clock to the exact moment at which the service tries again.
 */
import { TestBed } from '@angular/core/testing';
import type { ChartApi, IChart, PendingChart } from '@chart-api';
import { LazyLoadingScriptService } from '@core/lazy-loading-script.service';
import { WindowRef } from '@core/window-ref';
import { ChartApiService } from './chart-api.service';

/**
 * A new object at each call, so that tests can tell one chart from the next. `loaded: true` is
 * what makes the service accept it as finished.
 */
const newChart = () =>
  ({
    loaded: true,
    isChartCanvasReady: vi.fn(() => true),
    changeChartMode: vi.fn(),
    destroy: vi.fn(),
  }) as unknown as IChart;

describe('the chart of the app', () => {
  // Shared by all tests and read by the service at each attempt, so a test can let the engine
  // appear midway; `beforeEach` takes it away again.
  const page: { ombrixAPI?: Pick<ChartApi, 'createChart'> } = {};
  const createChart = vi.fn<ChartApi['createChart']>();
  const loadScriptAsync = vi.fn(() => Promise.reject(new Error('offline')));
  let service: ChartApiService;

  beforeEach(() => {
    // Has to come before the service is used, or its timers would run on the real clock.
    vi.useFakeTimers();
    delete page.ombrixAPI;
    createChart.mockReset().mockImplementation(newChart);
    loadScriptAsync.mockClear();
    TestBed.configureTestingModule({
      providers: [
        { provide: WindowRef, useValue: { NativeWindow: page } },
        { provide: LazyLoadingScriptService, useValue: { loadScriptAsync } },
      ],
    });
    service = TestBed.inject(ChartApiService);
  });
  afterEach(() => vi.useRealTimers());

  const wait = () => {
    const given: IChart[] = [];
    service.getChartApi().subscribe((chart) => given.push(chart));
    return given;
  };

  it('is made once, as soon as the engine can, for all who wait', () => {
    const [first, second] = [wait(), wait()];
    vi.advanceTimersByTime(1000);
    // Two waiters ask for the script at once and again after 1000 ms: 2 × 2 calls.
    expect(loadScriptAsync).toHaveBeenCalledTimes(4);

    const early: PendingChart = { loaded: false, onload: null };
    // At the next attempt the first waiter gets null and the second the pending chart, so neither
    // is given one.
    createChart.mockReturnValueOnce(null).mockReturnValueOnce(early);
    page.ombrixAPI = { createChart };
    vi.advanceTimersByTime(1000);
    expect([first, second]).toEqual([[], []]);
    // Wakes both waiters without the timer: the first makes the chart, the second finds it already
    // there.
    early.onload?.(null);
    vi.advanceTimersByTime(1000);
    expect(first).toHaveLength(1);
    expect([...second, ...wait()]).toEqual([first[0], first[0]]);
    // Null, the pending chart and the finished one make 3; the later waiter adds none.
    expect(createChart).toHaveBeenCalledTimes(3);
    expect(createChart).toHaveBeenCalledWith('fin-chart');
  });

  it('shows a loader only when it is missing for a while', () => {
    const shown: boolean[] = [];
    service.chartPreparing$.subscribe((isMissing) => shown.push(isMissing));
    page.ombrixAPI = { createChart };
    // One millisecond short of the loader's 400, so the chart arrives before the loader would
    // show.
    vi.advanceTimersByTime(399);
    const [chart] = wait();
    vi.advanceTimersByTime(1000);
    service.destroyApi();
    // Destroying the chart starts the 400 ms anew, and this time they run out: false for the
    // chart, then true.
    vi.advanceTimersByTime(400);
    expect(chart?.destroy).toHaveBeenCalled();
    expect(shown).toEqual([false, true]);
  });

  it('takes its mode once it is built, and the next chart takes it too', () => {
    page.ombrixAPI = { createChart };
    const [first] = wait();
    // The check at 0 ms fails, so the next one, at 1000 ms, sets the mode.
    vi.mocked(first!.isChartCanvasReady).mockReturnValueOnce(false);
    service.setCrosshair(true).subscribe();
    vi.advanceTimersByTime(999);
    expect(first?.changeChartMode).not.toHaveBeenCalled();
    vi.advanceTimersByTime(1);
    expect(first?.changeChartMode).toHaveBeenCalledWith('POINTER');
    // The subscription from `setCrosshair` outlives the first chart and passes the mode to the
    // next.
    service.destroyApi();
    const [next] = wait();
    vi.advanceTimersByTime(0);
    expect(next?.changeChartMode).toHaveBeenCalledWith('POINTER');
  });
});
