/*
 * Fetches instruments and keeps those in the store up to date. Positions, deals and orders that
 * come in are turned into `loadInstruments`, which asks only for symbols that are neither held nor
 * under way. A login or a change of the server's language reloads what is held. A widget's request
 * fetches one symbol and makes it active, or reports it missing. The start and end of trading
 * arrive as notifications and need no search.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { EMPTY, filter, finalize, map, of, retry, switchMap, tap } from 'rxjs';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import {
  backendErrorUpdate,
  clientReady,
  notifyAboutServerLocaleUpdate,
  refreshActiveInstrument,
  updateActiveInstrument,
  updateActiveInstrumentWithDatasource,
} from '@core/state/actions';
import { LOGGER } from '@core/tokens';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { injectCommands } from '@sdk/inject-commands';
import type { Instrument } from '@sdk/instruments/instrument';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import { UpdateType } from '@sdk/trading/enums';
import { askWhenReady, commandEffect, notificationEffect, subscribeOnLogin } from '../effects';
import { addActiveOrders, addInactiveOrders, addMoreInactiveOrders, orderNtf } from '../orders/actions';
import { addPositions, dealNtf } from '../positions/actions';
import {
  addInstruments,
  instrumentMissing,
  loadInstruments,
  loadWidgetInstruments,
  sessionTradingEnded,
  sessionTradingStarted,
} from './actions';
import { selectInstruments } from './selectors';

const failure = (error: unknown) => backendErrorUpdate({ error });
/** A failure puts an error in the place of the whole app, so one refusal is not enough for it. */
const SECOND_TRY = { count: 1, delay: 5000 };

export const loadInstruments$ = commandEffect(loadInstruments, {
  order: 'together',
  call: () => {
    const service = injectCommands(InstrumentService);
    const held = inject(Store).selectSignal(selectInstruments);
    const ask = askWhenReady();
    // Symbols under way, shared by the calls of this effect. Without it, two actions in quick
    // succession would ask for the same symbol twice, since the store doesn't hold it yet.
    const asked = new Set<string>();
    return (action) => {
      // With TSLA held and GOLD under way, a request for TSLA, GOLD and EURUSD asks for EURUSD
      // alone.
      const symbols = action.symbols.filter((symbol) => !held().has(symbol) && !asked.has(symbol));
      if (!symbols.length) return EMPTY;
      // Marked before the request starts. `finalize` takes the marks away on completion, failure
      // or cancellation alike, so a symbol that failed can be asked for again.
      symbols.forEach((symbol) => asked.add(symbol));
      return ask(() => service.instrumentSearch({ symbols }).pipe(retry(SECOND_TRY))).pipe(
        finalize(() => symbols.forEach((symbol) => asked.delete(symbol))),
      );
    };
  },
  answer: ({ instruments }) => addInstruments({ instruments }),
  failure,
});

/** Whatever the client trades is shown with its name and its prices. */
export const loadTradedInstruments$ = createEffect(
  () =>
    inject(Actions).pipe(
      ofType(addPositions, dealNtf, addActiveOrders, addInactiveOrders, addMoreInactiveOrders, orderNtf),
      map((action) => {
        // Brings the different actions to one shape, a list of things with an instrument. The set
        // further down drops repeats and missing names: EURUSD, EURUSD and null ask for EURUSD
        // once.
        switch (action.type) {
          case addPositions.type:
            return action.positions;
          case dealNtf.type:
            // Later updates of a deal ask for nothing.
            return action.deal.updateType === UpdateType.UPD_CREATE ? [action.deal] : [];
          case orderNtf.type:
            // the first word of one that is refused is its refusal
            return [action.order];
          // The three remaining types all carry `orders`.
          default:
            return action.orders;
        }
      }),
      map((traded) => new Set(traded.flatMap(({ instrument }) => instrument ?? []))),
      filter(({ size }) => size > 0),
      map((symbols) => loadInstruments({ symbols: [...symbols] })),
    ),
  { functional: true },
);

/** Trading hours begin and end while the line is away, and descriptions come in the language of the session. */
export const reloadInstruments$ = commandEffect([clientReady, notifyAboutServerLocaleUpdate], {
  order: 'newest',
  call: () => {
    const service = injectCommands(InstrumentService);
    const held = inject(Store).selectSignal(selectInstruments);
    return () => {
      // Kept to be compared with what is held when the answer comes.
      const before = held();
      if (!before.size) return EMPTY;
      // Compares the objects themselves: an instrument that was replaced in the store during the
      // request is another object, so the answer for it is dropped. A symbol held neither then nor
      // now is undefined on both sides and passes.
      const isAsBefore = ({ symbol }: Instrument) => held().get(symbol ?? '') === before.get(symbol ?? '');
      return (
        service
          .instrumentSearch({ symbols: [...before.keys()] })
          // what has changed since is newer: a market may have opened
          .pipe(map(({ instruments }) => ({ instruments: instruments?.filter(isAsBefore) ?? null })))
      );
    };
  },
  // The instruments go first, so that the refresh finds them in the store.
  answer: ({ instruments }) => [addInstruments({ instruments }), refreshActiveInstrument()],
  failure,
});

/** By the ticker alone, or in other capitals. */
const isMeantBy = (text: string) => {
  // The dot at the end of both texts makes only whole parts match: "tsla" fits "TSLA" and
  // "TSLA.nq", but not "TSLAX.nq".
  const start = `${text}.`.toLowerCase();
  // The very same symbol is left out, as it would be no better suggestion than the text itself.
  return ({ symbol }: Instrument) => symbol !== text && `${symbol}.`.toLowerCase().startsWith(start);
};

export const loadWidgetInstrument$ = commandEffect(loadWidgetInstruments, {
  order: 'newest',
  // the client has picked another one meanwhile
  until: [updateActiveInstrument, updateActiveInstrumentWithDatasource],
  call: () => {
    const service = injectCommands(InstrumentService);
    const logger = inject(LOGGER);
    // The wider search runs only when the exact one finds nothing. It looks in descriptions too
    // and takes one page of up to 50, from which a suggestion can be made.
    return ({ symbol }) =>
      service.instrumentSearch({ symbols: [symbol] }).pipe(
        switchMap((found) =>
          found.instruments?.length
            ? of(found)
            : service.instrumentSearch({ symbol, description: symbol, skip: 0, pageSize: 50 }),
        ),
        tap(({ instruments }) => {
          if (!instruments?.length) logger.error(`No instrument is found for ${symbol}`);
        }),
      );
  },
  answer: ({ instruments }, { symbol }) => {
    // Only an exact match with a feed can become active. When "tsla" finds just "TSLA.nq", it is
    // reported missing, with "TSLA.nq" as what was meant.
    const feedId = instruments?.find((found) => found.symbol === symbol)?.feedIds?.[0];
    if (feedId === undefined)
      return instrumentMissing({ symbol, meant: instruments?.find(isMeantBy(symbol))?.symbol });
    // Added before it becomes active, so that whoever reacts to the new active instrument finds it
    // in the store.
    return [addInstruments({ instruments }), updateActiveInstrument({ instrumentFeed: { symbol, feedId } })];
  },
  // The symbol is reported missing besides the error, so that whoever waits for it learns that it
  // won't come.
  failure: (error, { symbol }) => [failure(error), instrumentMissing({ symbol })],
});

export const subscribeTradingHours$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.instruments);

/**
 * Entries whose `string` is null are left out.
 */
const symbolsOf = (list: readonly { string: string | null }[]) => ({
  symbols: list.flatMap(({ string }) => string ?? []),
});
export const tradingStarted$ = notificationEffect(
  () => injectCommands(AggregatorService).onSessionTradingStarted(),
  (list) => sessionTradingStarted(symbolsOf(list)),
);
export const tradingEnded$ = notificationEffect(
  () => injectCommands(AggregatorService).onSessionTradingEnded(),
  (list) => sessionTradingEnded(symbolsOf(list)),
);
