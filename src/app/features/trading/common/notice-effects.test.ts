/*
 * Dispatches store actions and checks the exact toasts that come out, with the effects, two
 * reducers and the English texts real and only the toast service replaced. Each message lands in
 * the shared array `shown` as one line of severity, summary and detail. Other tests skip the store
 * and ask `NoticeTexts` directly why a request was refused. The last group covers notices that
 * must wait, such as the one for a wrong price, so those tests check first that nothing is shown
 * and then that the awaited action releases it.
 */
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { type Action, provideStore, Store } from '@ngrx/store';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { create } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { CommandError, ErrorPayload } from '@core/errors/command-error';
import { ResultCode } from '@core/errors/result-code';
import { Instrument } from '@sdk/instruments/instrument';
import { AccountStats } from '@sdk/trading/account-stats';
import { Deal } from '@sdk/trading/deal';
import { Order } from '@sdk/trading/order';
import { TradingError, TradingResultCode } from '@sdk/trading/trading-error';
import {
  accountNotSaved,
  changeAccountShowMessage,
  changeCurrentAccount,
  keepCurrentAccount,
  updateCurrentAccount,
} from '@store/accounts/actions';
import { accountsReducer } from '@store/accounts/reducer';
import { indicatorsLimitReached } from '@store/charts/actions';
import { addInstruments } from '@store/instruments/actions';
import { instrumentsReducer } from '@store/instruments/reducer';
import * as Orders from '@store/orders/actions';
import { dealClosed, dealOpened, dealShowNotification } from '@store/positions/actions';
import { runtimeChecks } from '@store/runtime-checks';
import type { ToastMessage } from '@ui/toast/toast-data';
import { ToastService } from '@ui/toast/toast.service';
import english from '../../../../../public/assets/i18n/en.json';
import * as NoticeEffects from './notice-effects';
import { NoticeTexts } from './notice-texts';

const failed = (errorCode: TradingResultCode) => fill(TradingError, { errorCode });
/**
 * An order that came back with an error, so one helper serves placed, cancelled and rejected
 * orders. `filledPrice` is zero on purpose: the notice of a placed order must then fall back to
 * `price`. `values` come last and override any default, as `comment: null` does below.
 */
const placed = (values: Parameters<typeof fill<typeof Order.fields>>[1]) =>
  fill(Order, {
    orderId: '1230000000000004567',
    filledPrice: create('0'),
    comment: 'No liquidity',
    error: failed(TradingResultCode.kExternalError),
    ...values,
  });
/**
 * The long id of the defaults is expected as 1234567 in the texts, and the price 99000.50 with a
 * no-break space between its thousands.
 */
const order = placed({
  type: 'limit',
  direction: 'buy',
  contracts: 0.05,
  instrument: 'BTCUSD',
  price: create('99000.50'),
});
const market = placed({ type: 'market', direction: 'sell', contracts: 10, instrument: 'TSLA.nq' });
/**
 * `contracts` and `volume` differ, so a text that takes the wrong one fails: opening and closing
 * tell the volume, 10000, and a change tells the contracts, 0.05.
 */
const deal = fill(Deal, {
  id: '42',
  direction: 'sell',
  contracts: 0.05,
  volume: 10_000,
  instrument: 'EURUSD',
  openPrice: create('1.10000'),
  closePrice: create('1.20000'),
});

describe('the client is told', () => {
  const shown: string[] = [];
  // `showMessage` closes over this one array, so it is emptied in place and not replaced;
  // otherwise toasts of one test would be counted in the next.
  beforeEach(() => {
    shown.length = 0;
    const showMessage = ({ payload: { severity, summary, detail } }: ToastMessage) =>
      shown.push([severity, summary, detail].join(' | '));
    // The whole module is registered as a record of effects, so each one listens in every test. An
    // action answered by two of them would put two entries into `shown` and fail the comparison.
    TestBed.configureTestingModule({
      providers: [
        provideStore({ instruments: instrumentsReducer, accounts: accountsReducer }, { runtimeChecks }),
        provideEffects(NoticeEffects),
        provideTranslateService(),
        { provide: ToastService, useValue: { showMessage } },
      ],
    });
    // The texts are set before anything is dispatched, because `NoticeTexts` looks them up
    // synchronously and would get the bare key back for a missing one.
    const translations = TestBed.inject(TranslateService);
    translations.setTranslation('en', english);
    translations.use('en');
  });

  // Each row is an action and its whole toast. Notices without a summary leave two spaces between
  // the bars, as in `warn |  | `.
  it.each<[Action, string]>([
    [
      Orders.orderPendingCreated({ order, showPrice: true }),
      'success | Limit order placed | Buy 0.05 BTCUSD at 99\u00a0000.50',
    ],
    [
      Orders.orderPendingCreated({ order: market, showPrice: false }),
      'success | Market order placed | Sell 10 TSLA.nq',
    ],
    [Orders.orderPendingModified({ order }), 'success | Limit order changed | Buy, order 1234567'],
    [
      Orders.orderCancelledByUser({ order }),
      'success | Limit order cancelled | Buy 0.05 BTCUSD, order 1234567',
    ],
    [
      Orders.orderCancelledByLp({ order }),
      'error | Limit order cancelled by the broker | Buy 0.05 BTCUSD, order 1234567. No liquidity',
    ],
    [Orders.orderRejectedByLp({ order }), 'error | Limit order rejected | Buy 0.05 BTCUSD. No liquidity'],
    [Orders.orderRejectedByLp({ order: market }), 'error | Market order rejected | 10 TSLA.nq. No liquidity'],
    [
      Orders.orderRejectedByLp({ order: placed({ type: 'market', instrument: 'A&B', comment: null }) }),
      'error | Market order rejected |  A&B. Something went wrong on the server. Try again later.',
    ],
    [
      Orders.orderRejected({ order, error: failed(TradingResultCode.kDealAlreadyClosed) }),
      'error | Order rejected | Buy 0.05 BTCUSD. The position is closed already.',
    ],
    [dealOpened({ deal }), 'success | Position opened at 1.10000 | Sell 10000 EURUSD, position 042'],
    [dealClosed({ deal }), 'success | Position closed at 1.20000 | Sell 10000 EURUSD, position 042'],
    [dealShowNotification({ deal }), 'success | Position changed | Sell 0.05 EURUSD, position 042'],
    [
      dealShowNotification({
        deal,
        error: failed(TradingResultCode.kDealNotExist),
      }),
      'error | The position was not changed | Sell 0.05 EURUSD, position 042. This position no longer exists.',
    ],
    [changeAccountShowMessage(), 'warn |  | You are now on another account'],
    [
      keepCurrentAccount({ accountId: 70012, currentId: 70001 }),
      "warn |  | Account #70012 isn't available yet. You are still on #70001.",
    ],
    [
      accountNotSaved({ error: new CommandError(3009, 2, fill(ErrorPayload, { message: 'Too long' })) }),
      'error | Your account was not changed | Too long',
    ],
    [indicatorsLimitReached(), "warn |  | The chart can't show more indicators. Remove one first."],
  ])('%o', (action, expected) => {
    TestBed.inject(Store).dispatch(action);
    // Comparing the whole array also proves that there is one toast and not several. These notices
    // need nothing from the server, so they are there as soon as `dispatch` returns.
    expect(shown).toEqual([expected]);
  });

  it('that he is on another account as soon as he is, and never if he stays', () => {
    const store = TestBed.inject(Store);
    // Asks for the account and for the message about it, then checks that the message is held back
    // while the move is under way.
    const move = (accountId: number) => {
      store.dispatch(changeCurrentAccount({ accountId }));
      store.dispatch(changeAccountShowMessage());
      expect(shown).toEqual([]);
    };
    move(2);
    store.dispatch(keepCurrentAccount({ accountId: 2, currentId: 1 }));
    // `splice(0)` returns what was shown and empties the array at once, so the next expectation
    // starts from nothing. The single entry proves that the message for account 2 was dropped when
    // he stayed on account 1.
    expect(shown.splice(0)).toEqual([expect.stringContaining("isn't available yet")]);
    move(3);
    // The figures of account 3 complete the move. One toast, not two, shows that the message that
    // waited for account 2 doesn't come back with a later move.
    store.dispatch(updateCurrentAccount({ stat: fill(AccountStats, { accountId: 3 }) }));
    expect(shown).toEqual(['warn |  | You are now on another account']);
  });

  const unexplained = 'Something went wrong on the server. Try again later.';
  // No text exists for this number, so the translation returns the key itself, and without a
  // message from the server the general words are used.
  const unheardOf = Number.MAX_SAFE_INTEGER;
  const marketClosed = 'The market is closed. Try again once it opens.';
  // A command that failed as a whole. With no message its code must not be looked up among the
  // trading texts, although the same number may have one there.
  const refused = (code: number, message: string | null = null) =>
    new CommandError(2000, code, fill(ErrorPayload, { message }));
  // The change is of type `limit`, yet `isNewOrder: false` decides first, so it gets the texts for
  // what is there already and not those for a waiting order.
  const requests = {
    'a market order': { type: 'market', isNewOrder: true },
    'a stop order': { type: 'stop', isNewOrder: true },
    'a change': { type: 'limit', isNewOrder: false },
  } as const;
  const { kIntrumentOutsideTradingHours, kServerOutsideTradingHours, kExternalError } = TradingResultCode;
  it.each<[keyof typeof requests, string, TradingError | CommandError, string]>([
    [
      'a market order',
      'after hours',
      failed(kIntrumentOutsideTradingHours),
      "Market orders can't be placed outside trading hours. Place a limit or stop order instead.",
    ],
    ['a stop order', 'after hours', failed(kIntrumentOutsideTradingHours), marketClosed],
    ['a change', 'after hours', failed(kServerOutsideTradingHours), marketClosed],
    ['a change', 'by the provider', failed(kExternalError), 'No liquidity'],
    ['a change', 'for a code without a text', failed(unheardOf), unexplained],
    [
      'a market order',
      'with nothing but words',
      fill(TradingError, { errorMessage: 'Sold out' }),
      'Sold out',
    ],
    ['a market order', 'as a duplicate', refused(ResultCode.ERR_DUPLICATE), unexplained],
    [
      'a market order',
      'as a whole, with words',
      refused(ResultCode.ERR_ERROR, 'Ask for a limit'),
      'Ask for a limit',
    ],
  ])('why the server refused %s %s', (kind, _, error, expected) => {
    // The provider's comment goes along with each request, but only `kExternalError` may bring it
    // out; the other rows would show 'No liquidity' if it leaked.
    const texts = new NoticeTexts(TestBed.inject(TranslateService));
    expect(texts.reason(error, { comment: 'No liquidity', ...requests[kind] })).toBe(expected);
  });

  it('never to choose something else in place of what is there already', () => {
    const texts = new NoticeTexts(TestBed.inject(TranslateService));
    // A numeric enum holds its names among its values as well, so only the numbers are kept. A
    // code added to the enum is covered without a change here.
    const codes = Object.values(TradingResultCode).filter((code) => typeof code === 'number');
    const reasons = codes.map((code) => texts.reason(failed(code), requests['a change']));
    // Lists the offending texts themselves, so a failure shows which words are wrong. An empty
    // reason counts as wrong too.
    expect(reasons.filter((reason) => !reason || /choose|instead/i.test(reason))).toEqual([]);
  });

  it.each([
    ['42', marketClosed],
    // so it travels for an order that opens one
    ['0', 'Place a limit or stop order instead'],
  ])('that the market is closed, in the toast of an order for position %s', (dealId, expected) => {
    // The error is the same for both rows; only `dealId` differs. '42' makes the order one that
    // closes a position, which gets the plain text, while '0' leaves it a new market order, which
    // is advised to use a limit or stop order.
    const error = failed(kServerOutsideTradingHours);
    const rejected = placed({ type: 'market', direction: 'sell', contracts: 1, dealId });
    TestBed.inject(Store).dispatch(Orders.orderRejected({ order: rejected, error }));
    expect(shown).toEqual([expect.stringContaining(expected)]);
  });

  it('the steps of prices with a wrong one, once the instrument is known', () => {
    const store = TestBed.inject(Store);
    const error = failed(TradingResultCode.kWrongPrice);
    store.dispatch(dealShowNotification({ deal, error }));
    store.dispatch(Orders.orderRejected({ order: market, error }));
    // Both notices wait here, one from a changed position and one from a rejected order, since
    // neither instrument is in the store yet.
    expect(shown).toEqual([]);
    const instruments = [
      fill(Instrument, { symbol: 'EURUSD', tickSize: 0.00001 }),
      fill(Instrument, { symbol: 'TSLA.nq', tickSize: 0.01 }),
    ];
    // One action brings both instruments and releases both notices, in the order in which they
    // were asked for. The step 0.00001 must be written out, where plain conversion to a string
    // would give 1e-5.
    store.dispatch(addInstruments({ instruments }));
    expect(shown).toEqual([
      expect.stringContaining('in steps of 0.00001.'),
      expect.stringContaining('in steps of 0.01.'),
    ]);
  });
});
