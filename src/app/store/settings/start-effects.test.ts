/*
 * These tests run the start, login and settings effects together with the real reducers, over a
 * storage that is a plain Map. A test fills the Map, calls start, dispatches what a connection or
 * a login would, and looks at the state or at the Map. Calling start twice in one test plays a
 * restart: the store is new, while the Map keeps what the first run has written. Time is faked, so
 * the waiting for an instrument can be stepped through to the millisecond.
 */
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideStore, Store } from '@ngrx/store';
import { EMPTY, type Observable, of, throwError } from 'rxjs';
import { fill } from '@core/codec/record';
import { SubscriptionService } from '@core/network/subscription.service';
import { PHONE } from '@core/phone';
import { clientReady, setServerUserSessionLocale, updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { commonReducer, connectionReducer } from '@core/state/reducers';
import { selectActiveInstrument, selectCurrentLocale } from '@core/state/selectors';
import { IndexedDbStorageService } from '@core/storage/indexed-db-storage.service';
import { StorageService } from '@core/storage/storage.service';
import { LOGGER, STATIC_URLS } from '@core/tokens';
import { Instrument } from '@sdk/instruments/instrument';
import { provideAnswers } from '@sdk/test-answers';
import { UsersService } from '@sdk/users/users-service';
import {
  addChartIndicator,
  changeChartZoom,
  initChartSettingsFromDb,
  initChartSettingsFromStorage,
  toggleCrosshair,
} from '../charts/actions';
import { chartReducer } from '../charts/reducer';
import { selectChartSettingsForSymbol, selectCrosshairMode } from '../charts/selectors';
import { updateNavigationStack } from '../hub/actions';
import { hubReducer } from '../hub/reducer';
import { selectHubNavigationSet } from '../hub/selectors';
import { addInstruments } from '../instruments/actions';
import { instrumentsReducer } from '../instruments/reducer';
import { changeVolumeForInstrument } from '../orders/actions';
import { ordersReducer } from '../orders/reducer';
import { selectSavedVolume } from '../orders/selectors';
import { runtimeChecks } from '../runtime-checks';
import { watchlistsReducer } from '../watchlists/reducer';
import { initTradingSettings } from './actions';
import * as SettingsEffects from './effects';
import * as LoginEffects from './login-effects';
import * as StartEffects from './start-effects';

describe('a start', () => {
  // Lives outside the store, so it outlasts a second start within a test and is renewed between
  // tests.
  let stored: Map<string, unknown>;
  // Read when start builds the providers, so a test has to set it before that call.
  let isNative: boolean;
  const userSetSessionLanguage = vi.fn(() => of({}));
  // The one object behind every getStorage call, which lets a test replace getItem or count the
  // writes made by changeItem.
  const documents = { getItem: (): Observable<unknown> => of(undefined), changeItem: vi.fn(() => of(null)) };

  function start() {
    // Drops the previous injector with its store, so that state can come back from storage alone.
    TestBed.resetTestingModule().configureTestingModule({
      providers: [
        provideStore(
          {
            common: commonReducer,
            connection: connectionReducer('', String),
            chartState: chartReducer,
            hubState: hubReducer,
            instruments: instrumentsReducer,
            orders: ordersReducer,
            watchlistState: watchlistsReducer,
          },
          { runtimeChecks },
        ),
        provideEffects(SettingsEffects, StartEffects, LoginEffects),
        {
          provide: StorageService,
          useValue: {
            // A missing key gives null, which the volume check tells apart from an earlier owner.
            getItem: (key: string) => of(stored.get(key) ?? null),
            getText: (key: string) => of(stored.get(key) ?? null),
            // The Map is changed as soon as setItem is called, and the single undefined that
            // follows lets the effects go on after the write.
            setItem: (key: string, value: unknown) => of(void stored.set(key, value)),
          },
        },
        {
          provide: IndexedDbStorageService,
          useValue: { getStorage: () => documents },
        },
        { provide: SubscriptionService, useValue: { keepSubscribed: () => {} } },
        provideAnswers(UsersService, { userSetSessionLanguage, userGetCaptchaMode: () => EMPTY }),
        { provide: ErrorHandler, useValue: { handleError: () => undefined } },
        { provide: LOGGER, useValue: { error: () => undefined } },
        { provide: PHONE, useValue: { isNative } },
        { provide: STATIC_URLS, useValue: { orvexaTrevamorCom: 'web.example' } },
      ],
    });
    const store = TestBed.inject(Store);
    // Two steps of the start are dispatched by hand. The indicators are left out, and the test
    // that needs them asks for them itself.
    store.dispatch(initChartSettingsFromStorage());
    store.dispatch(initTradingSettings());
    return store;
  }
  const ready = (store: Store) => store.dispatch(updateConnectionState({ status: ConnectionStatus.Ready }));
  // Puts an instrument into the state as if the server had sent it; the order of the feed ids
  // matters, as the first one is the fallback.
  const load = (store: Store, symbol: string, ...feedIds: number[]) =>
    store.dispatch(addInstruments({ instruments: [fill(Instrument, { symbol, feedIds })] }));

  beforeEach(() => {
    // Has to come before start, so that the timeouts of the effects run on the faked clock.
    vi.useFakeTimers();
    stored = new Map();
    isNative = false;
    userSetSessionLanguage.mockClear();
  });
  afterEach(() => vi.useRealTimers());

  it('brings back what belongs to an instrument, and not the switches for all', () => {
    const before = start();
    // The zoom is written under its symbol, while the crosshair switch belongs to the entry for
    // all instruments, which a start resets.
    before.dispatch(changeChartZoom({ symbol: 'EURUSD', zoomValue: 30 }));
    before.dispatch(toggleCrosshair());
    const store = start();
    expect(store.selectSignal(selectChartSettingsForSymbol({ symbol: 'EURUSD' }))()).toMatchObject({
      zoom: 30,
      timeframeMinutes: 1440,
    });
    expect(store.selectSignal(selectCrosshairMode)()).toBe(true);
  });

  it('opens the last instrument, on its first feed when the last one has gone', () => {
    // Feed 9 is not among 2 and 1, so the first in the list is taken, which is not the lowest.
    stored.set('app_active_instrument', { symbol: 'EURUSD', feedId: 9 });
    const store = start();
    load(store, 'EURUSD', 2, 1);
    // The instrument is already loaded, but nothing is opened before the connection is ready.
    expect(store.selectSignal(selectActiveInstrument)()).toBeNull();
    ready(store);
    expect(store.selectSignal(selectActiveInstrument)()).toEqual({ symbol: 'EURUSD', feedId: 2 });
  });

  it('opens another instrument when the last one is not found in three seconds', () => {
    // GONE is never loaded, so its wait runs out after 3000 ms. The starting instrument then takes
    // over, and its feed -1, being unknown, becomes 1.
    stored.set('app_active_instrument', { symbol: 'GONE', feedId: 1 });
    const store = start();
    load(store, 'TSLA.nq', 1);
    ready(store);
    // One millisecond short of the limit the stored instrument is still awaited.
    vi.advanceTimersByTime(2999);
    expect(store.selectSignal(selectActiveInstrument)()).toBeNull();
    vi.advanceTimersByTime(1);
    expect(store.selectSignal(selectActiveInstrument)()).toEqual({ symbol: 'TSLA.nq', feedId: 1 });
  });

  it.each([
    ['a guest on that web site', true, 'web.example', false, 'en'],
    ['a guest elsewhere', true, 'other.example', false, 'pt'],
    ['a guest on a phone', true, 'web.example', true, 'pt'],
    ['a client', false, 'web.example', false, 'pt'],
  ])('speaks Portuguese but where it is not offered: %s', (_, isGuest, hostname, onPhone, locale) => {
    // All four rows store the same locale, so the outcome depends on guest, host and device alone.
    stored.set('app_locale', 'pt');
    isNative = onPhone;
    const store = start();
    ready(store);
    store.dispatch(clientReady({ isGuest, hostname, login: '' }));
    expect(store.selectSignal(selectCurrentLocale)()).toBe(locale);
    // The server hears of the locale just where the stored one was refused.
    expect(userSetSessionLanguage).toHaveBeenCalledTimes(locale === 'en' ? 1 : 0);
  });

  it('tells the server of a language that was chosen during a reconnection', () => {
    const store = start();
    // Sent before the connection is ready, so the command has to wait, and it must go out once and
    // not twice.
    store.dispatch(setServerUserSessionLocale({ locale: 'de' }));
    expect(userSetSessionLanguage).not.toHaveBeenCalled();
    ready(store);
    expect(userSetSessionLanguage).toHaveBeenCalledExactlyOnceWith({ language: 'de' });
  });

  it.each([
    ['whoever logs in first', null, 50],
    ['their owner', 'ines', 50],
    ['nobody else', 'alex', undefined],
  ])('leaves the volumes to %s', (_, owner, volume) => {
    // The owner null stands for volumes stored without one; the login that comes first takes them
    // over.
    stored.set('app_volumes', { EURUSD: 50 }).set('app_volumes_login', owner);
    const store = start();
    // A guest must not become the owner. If it did, 'ines' would find 'guest' recorded and lose
    // the volumes in every row.
    store.dispatch(clientReady({ isGuest: true, hostname: '', login: 'guest' }));
    store.dispatch(clientReady({ isGuest: false, hostname: '', login: 'ines' }));
    expect(store.selectSignal(selectSavedVolume({ instrument: 'EURUSD' }))()).toBe(volume);
    // A further change shows that the stored record was emptied too and not just the state: after
    // 'alex' it holds GBPUSD alone.
    store.dispatch(changeVolumeForInstrument({ instrument: 'GBPUSD', volume: 7 }));
    expect(stored.get('app_volumes')).toEqual({ ...(volume && { EURUSD: volume }), GBPUSD: 7 });
    expect(stored.get('app_volumes_login')).toBe('ines');
  });

  it.each([
    ['keeps a new indicator', () => of(undefined), 1],
    ['leaves indicators alone that could not be read', () => throwError(() => new Error('blocked')), 0],
  ])('%s', (_, getItem, writes) => {
    // With undefined the read succeeds and finds no document; with the error the indicators count
    // as unread and later changes are not written.
    vi.spyOn(documents, 'getItem').mockImplementation(getItem);
    const store = start();
    store.dispatch(initChartSettingsFromDb());
    // The start has already written settings into the document, and those writes must not be
    // counted.
    documents.changeItem.mockClear();
    const settings = { w1: 'sma', x1: '', y1: 1, z1: '', h: [] };
    store.dispatch(addChartIndicator({ indicator: { key: 's1.sma0', settings } }));
    expect(documents.changeItem).toHaveBeenCalledTimes(writes);
  });

  it('keeps the four kinds of things that were opened last', () => {
    const before = start();
    // Five kinds with 'b' opened twice: the repeat moves 'b' ahead of 'c', and 'a' falls off the
    // end.
    for (const itemType of ['a', 'b', 'c', 'b', 'd', 'e'])
      before.dispatch(updateNavigationStack({ item: { itemType, iconName: '', textKey: '' } }));
    const store = start();
    // The hub items are read on a login and not on the start itself.
    store.dispatch(clientReady({ isGuest: true, hostname: '', login: '' }));
    expect(
      store
        .selectSignal(selectHubNavigationSet)()
        .map(({ itemType }) => itemType),
    ).toEqual(['e', 'd', 'b', 'c']);
  });
});
