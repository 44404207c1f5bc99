import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { EMPTY, tap } from 'rxjs';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import {
  backendErrorUpdate,
  clientReady,
  notifyAboutServerLocaleUpdate,
  refreshActiveInstrument,
  updateActiveInstrument,
} from '@core/state/actions';
import { selectApplicationState } from '@core/state/selectors';
import { LOGGER } from '@core/tokens';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { commandEffect, notificationEffect, subscribeOnLogin } from '../effects';
import {
  addInstruments,
  loadInstruments,
  loadWidgetInstruments,
  sessionTradingEnded,
  sessionTradingStarted,
} from './actions';
import { selectInstruments } from './selectors';

const failure = (error: unknown) => backendErrorUpdate({ error });

export const loadInstruments$ = commandEffect(loadInstruments, {
  order: 'together',
  call: () => {
    const service = inject(InstrumentService);
    const held = inject(Store).selectSignal(selectInstruments);
    return (action) => {
      const symbols = action.symbols.filter((symbol) => !held().has(symbol));
      return symbols.length ? service.instrumentSearch({ symbols }) : EMPTY;
    };
  },
  answer: ({ instruments }) => addInstruments({ instruments }),
  failure,
});

/** Trading hours pass while the app is away, and descriptions come in the language of the session. */
export const reloadInstruments$ = commandEffect([clientReady, notifyAboutServerLocaleUpdate], {
  order: 'newest',
  call: () => {
    const service = inject(InstrumentService);
    const store = inject(Store);
    const held = store.selectSignal(selectInstruments);
    const applicationState = store.selectSignal(selectApplicationState);
    return ({ type }) => {
      const isDue = type !== clientReady.type || applicationState() === 'active';
      return isDue && held().size ? service.instrumentSearch({ symbols: [...held().keys()] }) : EMPTY;
    };
  },
  answer: ({ instruments }) => [addInstruments({ instruments }), refreshActiveInstrument()],
  failure,
});

export const loadWidgetInstrument$ = commandEffect(loadWidgetInstruments, {
  order: 'newest',
  call: () => {
    const service = inject(InstrumentService);
    const logger = inject(LOGGER);
    return ({ symbol }) =>
      service.instrumentSearch({ symbol, description: symbol, skip: 0, pageSize: 1 }).pipe(
        tap(({ instruments }) => {
          if (!instruments?.length) logger.error(`No instrument is found for ${symbol}`);
        }),
      );
  },
  answer: ({ instruments }) => {
    const [found] = instruments ?? [];
    const feedId = found?.feedIds?.[0];
    if (!found?.symbol || feedId === undefined) return undefined;
    return [
      addInstruments({ instruments }),
      updateActiveInstrument({ instrumentFeed: { symbol: found.symbol, feedId } }),
    ];
  },
  failure,
});

export const subscribeTradingHours$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.instruments);

const symbolsOf = (list: readonly { string: string | null }[]) => ({
  symbols: list.flatMap(({ string }) => string ?? []),
});
export const tradingStarted$ = notificationEffect(
  () => inject(AggregatorService).onSessionTradingStarted(),
  (list) => sessionTradingStarted(symbolsOf(list)),
);
export const tradingEnded$ = notificationEffect(
  () => inject(AggregatorService).onSessionTradingEnded(),
  (list) => sessionTradingEnded(symbolsOf(list)),
);
