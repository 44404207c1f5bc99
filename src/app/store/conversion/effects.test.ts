/*
 * Runs the conversion effects with real reducers and a fake wallet service, and compares the lists
 * of pairs that were sent. Actions change the store, the effects send a list, `reply` notes it as
 * text such as "USD/EUR JPY/EUR", and the answer returns to the store as rates. The effects gather
 * changes until a microtask later, so tests await `settled` between steps that should count
 * separately.
 */
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideStore, Store } from '@ngrx/store';
import { defer, map, type Observable, of, Subject, throwError } from 'rxjs';
import { fill } from '@core/codec/record';
import { SubscriptionService } from '@core/network/subscription.service';
import { updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { connectionReducer } from '@core/state/reducers';
import { LOGGER } from '@core/tokens';
import { provideAnswers } from '@sdk/test-answers';
import { Deal } from '@sdk/trading/deal';
import { UpdateType } from '@sdk/trading/enums';
import { CurrencyRate } from '@sdk/wallet/currency';
import { WalletService } from '@sdk/wallet/wallet-service';
import { addPositions, dealNtf } from '../positions/actions';
import { DealModel } from '../positions/deal-model';
import { positionsOf } from '../positions/model';
import { positionsReducer } from '../positions/reducer';
import { runtimeChecks } from '../runtime-checks';
import { subscribeConversion, unsubscribeConversion } from './actions';
import * as ConversionEffects from './effects';
import { conversionReducer } from './reducer';
import { selectConversionRate } from './selectors';

/**
 * The id serves as the instrument too. With the account in EUR, a deal whose profit is in EUR
 * needs no rate.
 */
const deal = (id: string, profitCurrency: string, accountCurrency = 'EUR') =>
  fill(Deal, { id, accountId: 1, instrument: id, status: 'open', profitCurrency, accountCurrency });

describe('the list of currency rates that the server sends', () => {
  let store: Store;
  let sent: string[];
  let isRefused = false;
  /** Holds the answers back while the test waits for something else. */
  let answers$: Observable<unknown> = of(null);
  // One array for all tests, emptied by its length because it is a constant that the fake logger
  // writes to.
  const warnings: unknown[] = [];
  const notified = new Subject<CurrencyRate>();
  // Waits a few microtasks, longer than the single one for which the effect holds back its list.
  const settled = () => Promise.resolve().then(() => Promise.resolve());
  const status = (value: ConnectionStatus) => store.dispatch(updateConnectionState({ status: value }));
  const pair = (profitCurrency: string | null, accountCurrency: string) => ({
    profitCurrency,
    accountCurrency,
  });
  // Puts the deals and the positions made from the same models into the store in one action, for
  // account 1.
  const load = (...deals: Deal[]) => {
    const models = deals.map(({ backingObject }) => new DealModel(backingObject));
    const byId = new Map(models.map((model) => [model.id!, model]));
    store.dispatch(addPositions({ deals: byId, positions: positionsOf(models), accountId: 1, sortBy: 0 }));
  };

  beforeEach(() => {
    sent = [];
    isRefused = false;
    answers$ = of(null);
    warnings.length = 0;
    // The list is noted before the refusal, so failed attempts count in `sent` too. An empty list
    // is noted as an empty string.
    const reply = (rates: readonly CurrencyRate[]) => {
      sent.push(rates.map(({ name1, name2 }) => `${name1}/${name2}`).join(' '));
      if (isRefused) return throwError(() => new Error('busy'));
      const answer = rates.map(({ name1, name2 }) => fill(CurrencyRate, { name1, name2, bid: 2, ask: 3 }));
      return answers$.pipe(map(() => answer));
    };
    TestBed.configureTestingModule({
      providers: [
        provideStore(
          {
            connection: connectionReducer('', String),
            positions: positionsReducer,
            conversionState: conversionReducer,
          },
          { runtimeChecks },
        ),
        provideEffects(ConversionEffects),
        provideAnswers(WalletService, {
          // `defer` calls `reply` anew for each subscription. Without it, a repeated attempt would
          // not show up in `sent`.
          currencySubscribeRates: (rates: readonly CurrencyRate[]) => defer(() => reply(rates)),
          onCurrencyRatechanged: () => notified,
        }),
        { provide: SubscriptionService, useValue: { keepSubscribed: () => {} } },
        {
          provide: LOGGER,
          useValue: { warn: (text: unknown) => warnings.push(text), error: () => undefined },
        },
      ],
    });
    store = TestBed.inject(Store);
    // Nothing is needed yet, which equals the effect's starting value, so this sends no list and
    // `sent` stays empty.
    status(ConnectionStatus.Ready);
  });

  it('has each pair that a live deal needs, once', async () => {
    // A and B share USD/EUR and C needs nothing, so one pair is left of three deals.
    load(deal('A', 'USD'), deal('B', 'USD'), deal('C', 'EUR'));
    await settled();
    const usd = store.selectSignal(selectConversionRate(pair('USD', 'EUR')));
    expect([sent, usd()?.bid]).toEqual([['USD/EUR'], 2]);

    const created = Object.assign(deal('D', 'JPY'), { updateType: UpdateType.UPD_CREATE });
    store.dispatch(dealNtf({ deal: created }));
    await settled();
    const closed = Object.assign(deal('D', 'JPY'), { updateType: UpdateType.UPD_UPDATE, status: 'closed' });
    store.dispatch(dealNtf({ deal: closed }));
    // another account's deal: nothing here hangs on it
    store.dispatch(dealNtf({ deal: Object.assign(deal('E', 'USD'), { accountId: 2, status: 'closed' }) }));
    await settled();
    // JPY/EUR comes with deal D and goes when it closes. USD/EUR stays, although a closed deal in
    // USD was reported for account 2.
    expect(sent).toEqual(['USD/EUR', 'USD/EUR JPY/EUR', 'USD/EUR']);
  });

  it('follows the screens too, and begins anew with each connection', async () => {
    store.dispatch(subscribeConversion(pair('GBP', 'USD')));
    // This pair and the next need no conversion: one has the same currency twice, the other lacks
    // one. Neither may appear in a list.
    store.dispatch(subscribeConversion(pair('USD', 'USD')));
    store.dispatch(subscribeConversion(pair(null, 'USD')));
    await settled();
    status(ConnectionStatus.TemporaryDisconnected);
    // Without this wait, the loss and the return of the connection would fall into one step, the
    // needed pairs would look unchanged, and the list would not be sent again.
    await settled();
    status(ConnectionStatus.Ready);
    await settled();
    store.dispatch(unsubscribeConversion(pair('GBP', 'USD')));
    await settled();
    // The last entry is the empty list, sent when the only holder gives its pair back.
    expect(sent).toEqual(['GBP/USD', 'GBP/USD', '']);
    // Nobody holds the pair any more, so this only warns. The warning is written while the action
    // is dispatched, hence no wait.
    store.dispatch(unsubscribeConversion(pair('GBP', 'USD')));
    expect(warnings).toEqual(['no GBPUSD conversion, when trying to unsubscribe']);
  });

  it('is sent again after a failure until another takes its place, and keeps rates that nobody asked for', async () => {
    // Promises stay real, so `settled` still works while the clock is moved by hand.
    vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval', 'Date'] });
    isRefused = true;
    store.dispatch(subscribeConversion(pair('GBP', 'USD')));
    await settled();
    vi.advanceTimersByTime(5000);
    expect(sent).toEqual(['GBP/USD', 'GBP/USD']);
    isRefused = false;
    store.dispatch(subscribeConversion(pair('JPY', 'USD')));
    await settled();
    // A whole minute shows that the refused list's repeats ended when the new list took over, and
    // that an accepted list isn't repeated.
    vi.advanceTimersByTime(60_000);
    vi.useRealTimers();
    expect(sent.slice(2)).toEqual(['GBP/USD JPY/USD']);
    // CHF/USD is on no list; the rate reaches the store through `rateChanged$`, which doesn't look
    // at what is needed.
    notified.next(fill(CurrencyRate, { name1: 'CHF', name2: 'USD', bid: 5 }));
    expect(store.selectSignal(selectConversionRate(pair('CHF', 'USD')))()?.bid).toBe(5);
  });

  it('takes no newer rate back when its answer is late', async () => {
    const late = new Subject<void>();
    answers$ = late;
    store.dispatch(subscribeConversion(pair('GBP', 'USD')));
    await settled();
    notified.next(fill(CurrencyRate, { name1: 'GBP', name2: 'USD', bid: 5 }));
    // The answer carries bid 2, but the 5 notified during the wait is applied after it and
    // remains.
    late.next();
    expect(store.selectSignal(selectConversionRate(pair('GBP', 'USD')))()?.bid).toBe(5);
  });
});
