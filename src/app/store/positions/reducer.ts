import { createReducer, on } from '@ngrx/store';
import { DealField, type Deal } from '@sdk/trading/deal';
import type { Account } from '@sdk/accounts/account';
import { UpdateType } from '@sdk/trading/enums';
import type { CurrencyRate } from '@sdk/wallet/currency';
import { changeCurrentAccount, updateAccount, updateAccounts } from '../accounts/actions';
import { updateConversions } from '../conversion/actions';
import { withItems } from '../maps';
import { addFirstQuotes, updateQuotes } from '../quotes/actions';
import { firstQuote, type QuoteModel } from '../quotes/model';
import { setupPositionsSorting, updatePositionsSorting } from '../sorting/actions';
import * as Trading from './actions';
import { DealModel } from './deal-model';
import { dealComparator, isActiveDealStatus, isNews, type PositionEntry, revalued } from './model';

type Deals = ReadonlyMap<string, DealModel>;

/** The deals of the current account; null until they are loaded. */
export interface PositionsState {
  accountId: number | null;
  /** By instrument. */
  positions: ReadonlyMap<string, PositionEntry> | null;
  /** The deal that a screen has opened on its own, also one of another account. */
  singleDeal: DealModel | null;
  /** By id, in the order of the list. A deal that was closed meanwhile stays until the next loading. */
  dealPrices: Deals | null;
  /** A number of `DealField`, negative for descending order. */
  posSortingValue: number;
  /** Of the money of each of the client's accounts. */
  currencyDigits: ReadonlyMap<number, number>;
  isError: boolean;
  /** The id of one that was to be the single deal, and that the client turns out not to have. */
  missingDeal: string | null;
}

const initial: PositionsState = {
  accountId: null,
  positions: null,
  singleDeal: null,
  dealPrices: null,
  posSortingValue: -DealField.openTime,
  currencyDigits: new Map(),
  isError: false,
  missingDeal: null,
};

const idOf = ({ id }: Deal) => id;
const sorted = (deals: Iterable<DealModel>, sortValue: number): Deals =>
  withItems(new Map<string, DealModel>(), [...deals].sort(dealComparator(sortValue)), idOf);

export const positionsReducer = createReducer(
  initial,
  on(Trading.loadPositions, (state, { accountId }) => ({
    ...state,
    // another account's deals don't stand in for those that are coming
    ...(state.accountId !== accountId && { accountId: null, positions: null, dealPrices: null }),
    isError: false,
  })),
  on(Trading.loadDealById, (state) => ({ ...state, isError: false, missingDeal: null })),
  on(Trading.dealMissing, (state, { dealId }) => ({ ...state, isError: true, missingDeal: dealId })),
  on(Trading.loadPositionsError, (state) => ({ ...state, isError: true })),
  on(Trading.addPositions, (state, { deals, positions, accountId, sortBy, quotes = [] }) =>
    withQuotes(
      {
        ...state,
        accountId,
        positions: withItems(new Map<string, PositionEntry>(), positions, ({ instrument }) => instrument),
        dealPrices: sorted(deals.values(), sortBy),
      },
      quotes,
    ),
  ),
  on(Trading.unloadPositions, changeCurrentAccount, ({ posSortingValue, currencyDigits }) => ({
    ...initial,
    posSortingValue,
    currencyDigits,
  })),
  on(updateAccounts, (state, { accounts }) => withDigits(state, accounts)),
  on(updateAccount, (state, { account }) => withDigits(state, [account])),
  // the list may have brought it first, and the client may have changed it since
  on(Trading.addSingleDeal, (state, { deal }) =>
    state.singleDeal?.id === deal.id ? state : { ...state, singleDeal: deal },
  ),
  on(Trading.unloadSingleDeal, (state) => ({ ...state, singleDeal: null })),
  on(Trading.updateDeal, (state, { deal, props }) => {
    const changed = deal.with(props ?? {});
    const isHeld = !!state.dealPrices?.has(changed.id ?? '');
    return withDeals({ ...state, singleDeal: changed }, isHeld ? [changed] : []);
  }),
  on(Trading.updateDealByPrices, (state, { deal }) =>
    state.accountId && state.accountId === deal.accountId ? withDeals(state, [deal]) : state,
  ),
  on(Trading.dealNtf, (state, { deal }) => withNotified(state, deal)),
  on(updateQuotes, (state, { quotes }) => withQuotes(state, quotes)),
  // prices may have moved between the answer with the deals and the first of their quotes
  on(addFirstQuotes, (state, { quotes }) => withQuotes(state, (quotes.quoteValues ?? []).map(firstQuote))),
  on(updateConversions, withRates),
  on(setupPositionsSorting, (state, { current }) => withSorting(state, current)),
  on(updatePositionsSorting, (state, { sortValue }) => withSorting(state, sortValue)),
);

const withDigits = (state: PositionsState, accounts: readonly Account[]): PositionsState => ({
  ...state,
  currencyDigits: new Map([
    ...state.currencyDigits,
    ...accounts.flatMap(({ id, currencyDigits: digits }) =>
      id !== null && digits !== null ? [[id, digits] as const] : [],
    ),
  ]),
});
const digitsOf = ({ currencyDigits }: PositionsState, { accountId }: Deal) =>
  currencyDigits.get(accountId ?? 0);

/** Puts deals in their places. In ascending order of profit the list follows the prices. */
function withDeals(state: PositionsState, deals: readonly DealModel[]): PositionsState {
  if (!deals.length) return state;
  const dealPrices = withItems(state.dealPrices ?? new Map<string, DealModel>(), deals, idOf);
  const followsPrices = state.posSortingValue === DealField.netProfit;
  return {
    ...state,
    dealPrices: followsPrices ? sorted(dealPrices.values(), state.posSortingValue) : dealPrices,
  };
}

function withSorting(state: PositionsState, posSortingValue: number): PositionsState {
  const { dealPrices } = state;
  return {
    ...state,
    posSortingValue,
    dealPrices: dealPrices && sorted(dealPrices.values(), posSortingValue),
  };
}

/** A change of the market: the deals that it may concern, and what it makes of one. */
interface Change {
  ids: Iterable<string>;
  apply: (deal: DealModel) => DealModel;
}

/** Touches only the deals that a change makes new. */
function withChanges(state: PositionsState, changes: readonly Change[]): PositionsState {
  const changed = new Map<string, DealModel>();
  let { singleDeal } = state;
  for (const { ids, apply } of changes) {
    for (const id of ids) {
      const deal = changed.get(id) ?? state.dealPrices?.get(id);
      const now = deal && apply(deal);
      if (now && now !== deal) changed.set(id, now);
    }
    singleDeal &&= apply(singleDeal);
  }
  const next = withDeals(state, [...changed.values()]);
  return singleDeal === state.singleDeal ? next : { ...next, singleDeal };
}

function withQuotes(state: PositionsState, quotes: readonly QuoteModel[]): PositionsState {
  const changeBy = (quote: QuoteModel): Change => ({
    ids: state.positions?.get(quote.symbol)?.dealIds ?? [],
    apply: (deal) =>
      deal.instrument === quote.symbol
        ? revalued(deal, deal.direction === 'buy' ? quote.decimalBid : quote.decimalAsk, {
            currencyDigits: digitsOf(state, deal),
          })
        : deal,
  });
  return withChanges(state, quotes.map(changeBy));
}

function withRates(state: PositionsState, { rates }: { rates: readonly CurrencyRate[] }): PositionsState {
  const converts = ({ name1, name2 }: CurrencyRate, { profitCurrency, accountCurrency }: Deal) =>
    profitCurrency !== accountCurrency &&
    profitCurrency === name1 &&
    // a rate that is held for another account says nothing about this deal
    (!name2 || name2 === accountCurrency);
  const changeBy = (rate: CurrencyRate): Change => ({
    ids: state.dealPrices?.keys() ?? [],
    apply: (deal) =>
      converts(rate, deal)
        ? revalued(deal, deal.closePrice?.value, { rate, currencyDigits: digitsOf(state, deal) })
        : deal,
  });
  return withChanges(state, rates.map(changeBy));
}

function withNotified(state: PositionsState, deal: Deal): PositionsState {
  if (!isNews(deal)) return state;
  const model = new DealModel(deal.backingObject);
  const { singleDeal } = state;
  // a copied deal with a level can't stay protected: the switch that lifts the protection is disabled then
  const editProtected = !!singleDeal?.editProtected && !model.isModified;
  const next = singleDeal?.id === deal.id ? { ...state, singleDeal: model.with({ editProtected }) } : state;
  if (deal.accountId !== state.accountId) return next;
  return {
    ...next,
    positions: withPositionOf(state, deal),
    dealPrices: sorted(
      withItems(state.dealPrices ?? new Map<string, DealModel>(), [model], idOf).values(),
      state.posSortingValue,
    ),
  };
}

/** A new deal is the first of its position. One that is first heard of by a change joins too: prices must reach it. */
function withPositionOf({ positions }: PositionsState, deal: Deal) {
  const { instrument, id, status, updateType } = deal;
  const isCreated = updateType === UpdateType.UPD_CREATE;
  if (!instrument || !id) return positions;
  const dealIds = positions?.get(instrument)?.dealIds ?? [];
  if (!isCreated && (dealIds.includes(id) || !isActiveDealStatus(status))) return positions;
  const entry = { instrument, dealIds: [id, ...dealIds.filter((other) => other !== id)] };
  return withItems(positions ?? new Map<string, PositionEntry>(), [entry], () => instrument);
}
