/*
 * Sends actions through the positions reducer and checks which deals change, which stay the very
 * same objects and in what order the list stands. Most cases start from one loaded state with
 * three deals in two instruments, which is shared and must not be altered. Comparing by identity
 * matters as much as the amounts: a quote, rate or notification that concerns no deal has to give
 * back the state itself.
 */
import { create } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { decimalText } from '@core/text/number-text';
import { Account } from '@sdk/accounts/account';
import { Deal } from '@sdk/trading/deal';
import { UpdateType } from '@sdk/trading/enums';
import { CurrencyRate } from '@sdk/wallet/currency';
import { changeCurrentAccount, updateAccounts } from '../accounts/actions';
import { updateConversions } from '../conversion/actions';
import { updateQuotes } from '../quotes/actions';
import type { QuoteModel } from '../quotes/model';
import { setupPositionsSorting } from '../sorting/actions';
import { addPositions, addSingleDeal, dealNtf, loadPositions, updateDeal } from './actions';
import { DealModel } from './deal-model';
import { positionsOf } from './model';
import { positionsReducer, type PositionsState } from './reducer';

type Values = Parameters<typeof fill<typeof Deal.fields>>[1];
const record = (id: string, instrument: string, values: Values = {}) =>
  fill(Deal, {
    id,
    instrument,
    accountId: 1,
    direction: 'buy',
    status: 'open',
    volume: 100,
    openPrice: create('10.00'),
    closePrice: create('10.00'),
    netProfit: create('0.00'),
    profitCurrency: 'USD',
    accountCurrency: 'GBP',
    profitCR: 1,
    ...values,
  });
const model = (deal: Deal) => new DealModel(deal.backingObject);
/**
 * The ask lies 1 above the bid, so that a deal valued at the wrong side shows a wrong profit.
 */
const quote = (symbol: string, price: number) =>
  ({ symbol, decimalBid: price, decimalAsk: price + 1 }) as QuoteModel;

const deals = [record('1', 'A'), record('2', 'B'), record('3', 'A', { direction: 'sell' })].map(model);
const loaded = positionsReducer(
  undefined,
  addPositions({
    deals: new Map(deals.map((deal) => [deal.id!, deal])),
    positions: positionsOf(deals),
    accountId: 1,
    sortBy: 0,
  }),
);
/**
 * Follows the order of the map, so that a comparison checks the order of the list too.
 */
const profits = ({ dealPrices }: PositionsState) =>
  [...dealPrices!.values()].map(({ id, netProfit }) => `${id}:${netProfit!.value}`).join(' ');

describe('the deals of the account', () => {
  it('follow the quotes of their instrument, and nothing else is touched', () => {
    const priced = positionsReducer(loaded, updateQuotes({ quotes: [quote('A', 12), quote('C', 5)] }));
    // Deal 1 is bought and valued at the bid, (12 - 10) x 100 = 200; deal 3 is sold and valued at
    // the ask, (10 - 13) x 100 = -300.
    expect(profits(priced)).toBe('1:200 2:0 3:-300');
    expect(priced.dealPrices!.get('2')).toBe(deals[1]);
    // No deal is in C, and the price of A is the one already applied, so no deal is replaced and
    // the state stays the same object.
    expect(positionsReducer(priced, updateQuotes({ quotes: [quote('A', 12), quote('C', 6)] }))).toBe(priced);
  });

  it('follow only the rate into the currency of their own account', () => {
    const priced = positionsReducer(loaded, updateQuotes({ quotes: [quote('A', 12)] }));
    const rate = (name2: string, bid: number) => fill(CurrencyRate, { name1: 'USD', name2, bid, ask: bid });
    const converted = (...rates: CurrencyRate[]) => positionsReducer(priced, updateConversions({ rates }));
    // The deals turn dollars into pounds, so a rate into euros has to pass them by. The one into
    // pounds halves both profits at the close price that they already have.
    expect(converted(rate('EUR', 3))).toBe(priced);
    expect(profits(converted(rate('EUR', 3), rate('GBP', 0.5)))).toBe('1:100 2:0 3:-150');
  });

  it('move in the cents of their account, also once the server has written a profit as 0', () => {
    const bare = model(record('1', 'A', { netProfit: create('0'), volume: 1 }));
    const account = fill(Account, { id: 1, currencyDigits: 2 });
    const known = positionsReducer(undefined, updateAccounts({ accounts: [account], currentAccountId: 1 }));
    // Changing the account resets the state but keeps the digits of the accounts, which is why
    // they may arrive first. Without them the digits would come from the profit of 0, which has
    // none, and 4.8 would be rounded to 5.
    const state = [changeCurrentAccount({ accountId: 1 }), addSingleDeal({ deal: bare })].reduce(
      positionsReducer,
      known,
    );
    const { singleDeal } = positionsReducer(state, updateQuotes({ quotes: [quote('A', 14.8)] }));
    expect(decimalText(singleDeal!.netProfit)).toBe('4.80');
  });

  it('take in what is notified of them', () => {
    const created = record('4', 'A', { updateType: UpdateType.UPD_CREATE });
    const missed = record('5', 'B', { updateType: UpdateType.UPD_UPDATE });
    const closed = record('2', 'B', { updateType: UpdateType.UPD_UPDATE, status: 'closed' });
    const elsewhere = record('6', 'A', { updateType: UpdateType.UPD_CREATE, accountId: 2 });
    const state = [created, created, missed, closed].reduce(
      (before, deal) => positionsReducer(before, dealNtf({ deal })),
      loaded,
    );
    // Deal 4 was announced twice but is listed once, in front. Deal 5 was first heard of by an
    // update and joins because it is open. Deal 2 is closed and yet keeps its place.
    expect([...state.positions!.values()].map(({ dealIds }) => dealIds)).toEqual([
      ['4', '1', '3'],
      ['5', '2'],
    ]);
    expect(state.dealPrices!.get('2')!.status).toBe('closed');
    expect(positionsReducer(state, dealNtf({ deal: elsewhere }))).toBe(state);
    const priced = positionsReducer(state, updateQuotes({ quotes: [quote('B', 11)] }));
    // A closed deal no longer follows the quotes, while deal 5 gains (11 - 10) x 100.
    expect(profits(priced)).toContain('2:0');
    expect(profits(priced)).toContain('5:100');
  });

  it('make way while those of another account are loaded', () => {
    expect(positionsReducer(loaded, loadPositions({ accountId: 1 })).dealPrices).toBe(loaded.dealPrices);
    expect(positionsReducer(loaded, loadPositions({ accountId: 2 })).dealPrices).toBeNull();
  });

  it('stand in the order that was chosen, by profit also while it changes', () => {
    const byProfit = positionsReducer(loaded, setupPositionsSorting({ items: [], current: 34 }));
    const priced = positionsReducer(byProfit, updateQuotes({ quotes: [quote('A', 12)] }));
    // The profits were equal when this order was chosen, so it is the quote that moves deal 3 to
    // the front and deal 1 to the end.
    expect(profits(priced)).toBe('3:-300 2:0 1:200');
    const byInstrument = positionsReducer(priced, setupPositionsSorting({ items: [], current: -3 }));
    // Descending by instrument, B comes before A. Deals 3 and 1 tie and keep the order that they
    // had by profit.
    expect(profits(byInstrument)).toBe('2:0 3:-300 1:200');
  });
});

describe('the deal that a screen has opened', () => {
  const copied = { signalTraderId: 1, signalOpeningOrderId: 2, signalDealId: 3 };

  it('hears that it was closed, and stays free to be edited', () => {
    const single = model(record('9', 'Z', { ...copied, accountId: 7 }));
    const opened = positionsReducer(loaded, addSingleDeal({ deal: single }));
    const freed = positionsReducer(opened, updateDeal({ deal: single, props: { editProtected: false } }));
    const priced = positionsReducer(freed, updateQuotes({ quotes: [quote('Z', 12)] }));
    expect(priced.singleDeal!.netProfit!.value).toBe(200);
    const news = record('9', 'Z', {
      ...copied,
      accountId: 7,
      updateType: UpdateType.UPD_UPDATE,
      status: 'closed',
    });
    // The news builds a new model, which would be protected again as a copied deal without a
    // level; the reducer carries over what the single deal had. The list stays untouched because
    // the deal belongs to account 7.
    const { singleDeal, dealPrices } = positionsReducer(priced, dealNtf({ deal: news }));
    expect([singleDeal!.status, singleDeal!.editProtected, single.editProtected]).toEqual([
      'closed',
      false,
      true,
    ]);
    expect(dealPrices).toBe(loaded.dealPrices);
  });

  it('stays free to be edited when it comes once more, after the list that has brought it', () => {
    const single = model(record('9', 'Z', copied));
    const freed = positionsReducer(loaded, updateDeal({ deal: single, props: { editProtected: false } }));
    // The same id is already the single deal, so the copy that comes later, still protected, is
    // ignored.
    expect(positionsReducer(freed, addSingleDeal({ deal: single })).singleDeal!.editProtected).toBe(false);
  });
});
