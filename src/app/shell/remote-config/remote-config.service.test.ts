/*
 * Tests RemoteConfigService under fake timers, with a stub in place of the Firebase library: how
 * it reads a value by its path, and when it fetches as the network comes and goes or a fetch
 * fails.
 */
import { TestBed } from '@angular/core/testing';
import { LOGGER } from '@core/tokens';
import { REMOTE_CONFIG_LIBRARY, type RemoteConfigLibrary } from './remote-config-library';
import { RemoteConfigService } from './remote-config.service';

const MINUTE = 60_000;

/**
 * `text` is what the parameter `v1` holds; other names give an empty text.
 */
function start(text = '') {
  const fetchAndActivate = vi.fn<RemoteConfigLibrary['fetchAndActivate']>(async () => true);
  const error = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      {
        provide: REMOTE_CONFIG_LIBRARY,
        useValue: { fetchAndActivate, textOf: (name: string) => (name === 'v1' ? text : '') },
      },
      { provide: LOGGER, useValue: { error, warn: vi.fn() } },
    ],
  });
  const intervals = () =>
    fetchAndActivate.mock.calls.map(([settings]) => settings.minimumFetchIntervalMillis);
  return { config: TestBed.inject(RemoteConfigService), fetchAndActivate, intervals, error };
}

/**
 * Time advances by zero before and after the event to let pending promises run, so that one change
 * of the network is dealt with before the next.
 */
async function setNetwork(isUp: boolean) {
  await vi.advanceTimersByTimeAsync(0);
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(isUp);
  dispatchEvent(new Event(isUp ? 'online' : 'offline'));
  await vi.advanceTimersByTimeAsync(0);
}

beforeEach(() => void vi.useFakeTimers());
// Restoring the mocks also gives `navigator.onLine` its own getter back.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

// The default 4 stands in only for text that cannot be parsed, with one error logged. Valid JSON
// without the path gives undefined, and `"six"` comes back as it is, unconverted.
it.each([
  ['{"a":{"b-c":6}}', 6, 0],
  ['{"a":{"b-c":"six"}}', 'six', 0],
  ['{"a":null}', undefined, 0],
  ['{}', undefined, 0],
  ['', 4, 1],
  ['{"a":', 4, 1],
])('reads %j as %j', async (text, value, errors) => {
  const { config, error } = start(text);
  expect(await config.getNumber('a.b-c', 4)).toBe(value);
  expect(error).toHaveBeenCalledTimes(errors);
});

// The repeated `true` adds no fetch, and neither does the hour offline. The last of the three
// intervals belongs to the timer, after 15 minutes up.
it('fetches at each return of the network, and then by one timer while it is up', async () => {
  const { intervals } = start();
  for (const isUp of [true, false, true, true]) await setNetwork(isUp);
  await vi.advanceTimersByTimeAsync(15 * MINUTE);
  await setNetwork(false);
  await vi.advanceTimersByTimeAsync(60 * MINUTE);
  expect(intervals()).toEqual([0, 15 * MINUTE, 15 * MINUTE]);
});

// One chain fits two tries into a minute, hence the 2; a chain for each failed call would give
// more.
it('tries again every 30 s, in one chain and not while offline', async () => {
  const { config, fetchAndActivate } = start();
  await vi.advanceTimersByTimeAsync(0);
  fetchAndActivate.mockRejectedValue(new Error('down'));
  await Promise.all([config.forceActivate(), config.forceActivate(), config.activate()]);
  await vi.advanceTimersByTimeAsync(MINUTE);
  expect(fetchAndActivate).toHaveBeenCalledTimes(3 + 2);
  await setNetwork(false);
  await config.forceActivate();
  await vi.advanceTimersByTimeAsync(MINUTE);
  // The total is unchanged: offline, neither the forced call nor the minute after it reaches the
  // library.
  expect(fetchAndActivate).toHaveBeenCalledTimes(3 + 2);
});
