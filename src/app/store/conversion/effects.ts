/*
 * Keeps the store supplied with the currency rates that live deals and open screens need. Deals,
 * held pairs and the connection status are combined into one set of pairs, which goes to the
 * server when its keys change. Answers and single notifications both end as `updateConversions`.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import {
  audit,
  combineLatest,
  distinctUntilChanged,
  filter,
  map,
  merge,
  type Observable,
  startWith,
  switchMap,
} from 'rxjs';
import { fill } from '@core/codec/record';
import { toLog } from '@core/errors/end-on-failure';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { ConnectionStatus } from '@core/state/connection-status';
import { selectConnectionStatus } from '@core/state/selectors';
import { LOGGER } from '@core/tokens';
import { injectCommands } from '@sdk/inject-commands';
import { CurrencyRate } from '@sdk/wallet/currency';
import { WalletService } from '@sdk/wallet/wallet-service';
import { notificationEffect, sendAgain, subscribeOnLogin, withNews } from '../effects';
import { Holds } from '../holds';
import { haveSameKeys } from '../maps';
import { selectLiveDeals } from '../positions/selectors';
import { subscribeConversion, unsubscribeConversion, updateConversions } from './actions';
import { type CurrencyPair, needsConversion, pairKey, pairsByKey } from './model';

export const subscribeRates$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.conversion);

/**
 * Used twice: `rateChanged$` stores each rate as it comes, and `followNeededRates$` puts the same
 * news behind a late answer, so that the newer rate wins.
 */
const notifiedRates = (wallet: WalletService) =>
  merge(wallet.onCurrencyRatechanged(), wallet.onCurrencyMarketChanged());

export const rateChanged$ = notificationEffect(
  () => notifiedRates(injectCommands(WalletService)),
  (rate) => updateConversions({ rates: [rate] }),
);

/**
 * The server sends the rates of the last list that it got, so each change sends the whole list: what the live
 * deals and the open screens need. A new connection begins without one.
 */
export const followNeededRates$ = createEffect(
  () => {
    const store = inject(Store);
    const wallet = injectCommands(WalletService);
    const logger = inject(LOGGER);
    // `distinctUntilChanged` has to see the states without a connection, so the filter for
    // readiness comes after it. Losing the connection empties the set, and the same pairs then
    // count as a change on return. Filtered earlier, they would equal the last list and not be
    // sent. An empty set is sent only after one that wasn't empty.
    return combineLatest([
      store.select(selectLiveDeals),
      pairsOnScreens(),
      store.select(selectConnectionStatus),
    ]).pipe(
      // one change of the state may reach here by several ways
      audit(() => Promise.resolve()),
      map(([deals, pairs, status]) => {
        const isReady = status === ConnectionStatus.Ready;
        // Pairs are merged by key, so two deals in USD and a screen showing USD/EUR ask for one
        // rate.
        return { isReady, needed: pairsByKey(isReady ? [...deals, ...pairs] : []) };
      }),
      startWith({ isReady: false, needed: pairsByKey([]) }),
      distinctUntilChanged((before, now) => haveSameKeys(before.needed, now.needed)),
      filter(({ isReady }) => isReady),
      switchMap(({ needed }) =>
        wallet.currencySubscribeRates([...needed.values()].map(askedRate)).pipe(
          withNews(notifiedRates(wallet)),
          sendAgain(toLog(logger)),
          map(([rates, news]) => updateConversions({ rates: [...rates, ...news] })),
        ),
      ),
    );
  },
  { functional: true },
);

const askedRate = ({ profitCurrency, accountCurrency }: CurrencyPair) =>
  fill(CurrencyRate, { name1: profitCurrency, name2: accountCurrency });

/**
 * Calls `inject`, so it must run while the effect is created. It starts with an empty list because
 * `combineLatest` would otherwise hold back the deals' pairs until some screen asks for one.
 */
function pairsOnScreens(): Observable<readonly CurrencyPair[]> {
  const logger = inject(LOGGER);
  const holds = new Holds<CurrencyPair>(pairKey);
  return inject(Actions).pipe(
    ofType(subscribeConversion, unsubscribeConversion),
    filter((action) => needsConversion(action)),
    map((action) => {
      const key = pairKey(action);
      // A release is looked up by key, as the action giving a pair back is another object than the
      // one that took it. Pairs that need no conversion are filtered out for both actions, so
      // giving one back causes no warning.
      if (action.type === subscribeConversion.type) holds.take([action]);
      else if (holds.items.some((pair) => pairKey(pair) === key)) holds.release([action]);
      else logger.warn(`no ${key} conversion, when trying to unsubscribe`);
      // Also emitted after a mere warning; the unchanged keys then stop it before anything is
      // sent.
      return holds.items;
    }),
    startWith([]),
  );
}
