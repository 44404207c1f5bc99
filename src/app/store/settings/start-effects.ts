/*
 * The end of the app's initialisation is turned into a series of init actions, and the effects
 * below answer them by reading storage and handing what is well-formed to the store. Chart
 * settings, volumes and the instrument come from the key storage, the indicators from the local
 * database. Two waits are limited, so that neither a silent database nor a missing instrument
 * holds up the start. The instrument also needs a ready connection, since it has to be loaded from
 * the server first.
 */
import { ErrorHandler, inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { catchError, concat, filter, map, mergeMap, of, switchMap, takeWhile, timeout } from 'rxjs';
import { appInitFinished, setActiveInstrumentOnStartup } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { selectOnce } from '@core/state/select-once';
import { selectConnectionStatus } from '@core/state/selectors';
import type { InstrumentFeed } from '@core/state/state';
import { IndexedDbStorageService, IndexedDbStoreName } from '@core/storage/indexed-db-storage.service';
import { StorageKeys } from '@core/storage/storage-keys';
import {
  initChartIndicators,
  initChartSettings,
  initChartSettingsFromDb,
  initChartSettingsFromStorage,
} from '../charts/actions';
import { DEFAULT, defaultChartSettings } from '../charts/model';
import { loadInstruments } from '../instruments/actions';
import { selectInstrument } from '../instruments/selectors';
import { setSavedVolumes } from '../orders/actions';
import { initAppVersion, initStorageVersion, initTradingSettings } from './actions';
import { settingReader } from './setting-reader';
import { type ConfigDocument, startingInstrument } from './stored-settings';
import * as WellFormed from './well-formed';

/**
 * In milliseconds; it limits both the database read and the wait for the stored instrument.
 */
const PATIENCE = 3000;

/**
 * The actions go out in this order, the versions first. initTradingSettings starts two effects,
 * one for the volumes and one for the instrument.
 */
export const start$ = createEffect(
  () =>
    inject(Actions).pipe(
      ofType(appInitFinished),
      mergeMap(() => [
        initAppVersion(),
        initStorageVersion(),
        initChartSettingsFromStorage(),
        initChartSettingsFromDb(),
        initTradingSettings(),
      ]),
    ),
  { functional: true },
);

/** The switches for all instruments begin anew with every start. */
export const restoreChartSettings$ = createEffect(
  () => {
    // DEFAULT is set last, so a stored entry of that name gives way to the built-in one. As
    // initChartSettings is also a stored change, the result is written back.
    const read = settingReader();
    return inject(Actions).pipe(
      ofType(initChartSettingsFromStorage),
      switchMap(() => read(StorageKeys.APP_CHART_SETTINGS, WellFormed.chartEntries)),
      map((entries) =>
        initChartSettings({
          settings: new Map(Object.entries(entries)).set(DEFAULT, defaultChartSettings),
        }),
      ),
    );
  },
  { functional: true },
);

export const restoreIndicators$ = createEffect(
  () => {
    const documents = inject(IndexedDbStorageService).getStorage(IndexedDbStoreName.CONFIG);
    const errors = inject(ErrorHandler);
    return inject(Actions).pipe(
      ofType(initChartSettingsFromDb),
      switchMap(() =>
        documents.getItem<ConfigDocument>('default').pipe(
          // no chart is drawn before the indicators are known, and some phones never answer a broken database
          timeout(PATIENCE),
          map((document) => ({ indicators: WellFormed.indicators(document?.chartIndicators) })),
          catchError((error: unknown) => {
            // A timeout ends up here as well. The empty list lets the charts go on, while isUnread
            // keeps later changes from being written over indicators that were not read.
            errors.handleError(error);
            return of({ indicators: [], isUnread: true });
          }),
        ),
      ),
      map(initChartIndicators),
    );
  },
  { functional: true },
);

/**
 * Its action also releases volumesOfClient$, which waits for it before it compares the owner.
 */
export const restoreVolumes$ = createEffect(
  () => {
    const read = settingReader();
    return inject(Actions).pipe(
      ofType(initTradingSettings),
      switchMap(() => read(StorageKeys.APP_VOLUMES, WellFormed.volumes)),
      map((volumes) => setSavedVolumes({ volumes })),
    );
  },
  { functional: true },
);

export const restoreActiveInstrument$ = createEffect(
  () => {
    const store = inject(Store);
    const read = settingReader();
    // Just emits the request; the instrument reaches the state later, where activate looks for it.
    const load = ({ symbol }: InstrumentFeed) => of(loadInstruments({ symbols: [symbol] }));
    const activate = ({ symbol, feedId }: InstrumentFeed) =>
      store.pipe(
        selectOnce(selectInstrument({ symbol })),
        map(({ feedIds }) => {
          // A stored feed is kept while the instrument still has it. Feed 9 with the feeds 2 and 1
          // becomes 2, and without any feeds the wanted id stays.
          const known = feedIds?.includes(feedId) ? feedId : feedIds?.[0];
          return setActiveInstrumentOnStartup({ instrumentFeed: { symbol, feedId: known ?? feedId } });
        }),
      );
    // Has no limit of its own: there is nothing further to fall back on, so it waits for the
    // starting instrument.
    const instead = concat(load(startingInstrument), activate(startingInstrument));

    return inject(Actions).pipe(
      ofType(initTradingSettings),
      switchMap(() => read(StorageKeys.APP_INSTRUMENT, WellFormed.instrumentFeed)),
      switchMap((stored) => {
        const last = stored ?? startingInstrument;
        // Each return to Ready asks again, until an instrument has been activated. takeWhile lets
        // that action through and then ends the stream, so a later reconnection does not open the
        // instrument of the start again.
        return store.select(selectConnectionStatus).pipe(
          filter((status) => status === ConnectionStatus.Ready),
          // a link that breaks takes the answer along
          switchMap(() =>
            concat(load(last), activate(last).pipe(timeout({ first: PATIENCE, with: () => instead }))),
          ),
          takeWhile(({ type }) => type !== setActiveInstrumentOnStartup.type, true),
        );
      }),
    );
  },
  { functional: true },
);
