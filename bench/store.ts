/*
 * Runs the app's reducers and selectors without a browser, to check and time what one notification
 * of prices sets off. `market` supplies the actions that fill the state, and `notification` the
 * change that is dispatched again and again. First a single notification must give new values to
 * exactly the rows and deals it concerns; only then is the round of reducing and selecting timed.
 * Both parts share one `state`, which each dispatch replaces, so every round builds on the one
 * before.
 */
import '@angular/compiler';
import { type Action, combineReducers } from '@ngrx/store';
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { packBidAskChanges } from '@sdk/aggregator/bid-ask';
import { Datasource, Feed, FeedRule, FeedRuleMarkup } from '@sdk/aggregator/feeds';
import { QuoteValues, QuoteValuesList } from '@sdk/aggregator/quotes';
import { Instrument } from '@sdk/instruments/instrument';
import { AccountStats } from '@sdk/trading/account-stats';
import { updateCurrentAccount } from '@store/accounts/actions';
import { selectCurrentAccountLiveStats } from '@store/accounts/selectors';
import { addFeedsAndDatasources } from '@store/feeds/actions';
import { addInstruments } from '@store/instruments/actions';
import { selectTradedItems } from '@store/orders/selectors';
import { addPositions } from '@store/positions/actions';
import { DealModel } from '@store/positions/deal-model';
import { selectDealById, selectDealsSorted } from '@store/positions/selectors';
import { addFirstQuotes, updateQuoteDelta } from '@store/quotes/actions';
import { quoteDeltaMetaReducer } from '@store/quotes/reducer';
import { selectDisplayPrice, selectQuote } from '@store/quotes/selectors';
import { lateSlices } from '@store/late-slices';
import { slices } from '@store/root';
import { type BenchOptions, timeOf } from './measure';

const QUOTES = 200;
/**
 * Has to divide `QUOTES` evenly, since `dealOn` takes the remainder by their quotient: 200 / 50
 * puts a deal on ids 4, 8, 12 and so on up to 200.
 */
const DEALS = 50;
/** Quotes that one notification changes. */
const CHANGES = 100;
const LIMIT = 4;

const ids = Array.from({ length: QUOTES }, (_, i) => i + 1);
const symbolOf = (id: number) => `I${id}`;
/** Every fourth instrument has a deal. */
const dealOn = (id: number) => (id % (QUOTES / DEALS) === 0 ? `deal ${id}` : undefined);

/**
 * A notification of prices goes through all reducers; then every row and deal on the screen reads its own, and the
 * account its equity.
 */
export function run(options: BenchOptions): void {
  const reduce = quoteDeltaMetaReducer(combineReducers({ ...slices, ...lateSlices }));
  // Reads and replaces the `state` declared on the next line, so it can't be called before that
  // line has run.
  const dispatch = (action: Action) => (state = reduce(state, action));
  let state = reduce(undefined, { type: 'start' });
  market().forEach(dispatch);

  const rows = ids.map((id) => selectQuote({ symbol: symbolOf(id) }));
  const prices = ids.map((id) => selectDisplayPrice({ symbol: symbolOf(id) }));
  const deals = ids.map((id) => selectDealById({ dealId: dealOn(id) ?? '' }));
  const totals = [selectCurrentAccountLiveStats, selectDealsSorted, selectTradedItems];
  // Prices and totals are selected for their cost alone. Only rows and deals are returned, as one
  // list of 400: the row of an id stands at id - 1, its deal at 200 + id - 1.
  const shown = () => {
    [...prices, ...totals].forEach((select) => select(state));
    return [...rows, ...deals].map((select) => select(state));
  };

  const before = shown();
  dispatch(notification(1));
  // Compares by identity, so a selector that builds a new object from unchanged data counts as
  // changed, and that is what would make a row on the screen render for nothing.
  const changed = shown().flatMap((value, i) => (value === before[i] ? [] : i));
  // The positions expected in that list: 0 to 99 for the rows of the first 100 ids, then 203, 207
  // and so on to 299 for their 25 deals. Both lists ascend, so they can be compared as text.
  const concerned = [
    ...ids.slice(0, CHANGES).map((id) => id - 1),
    ...ids.slice(0, CHANGES).flatMap((id) => (dealOn(id) ? QUOTES + id - 1 : [])),
  ];
  if (String(changed) !== String(concerned))
    throw new Error('Other rows or deals changed than were concerned');

  // Follows on from the notification of 1 above: the timed calls send -1, 1, -1 and so on. No call
  // repeats the one before, and the steps add up to 0 or 1 however many rounds there are.
  let step = 1;
  const time = timeOf(() => {
    step = -step;
    dispatch(notification(step));
    shown();
  }, options);
  console.log(
    `  ${CHANGES} changes of ${QUOTES} quotes, with ${DEALS} deals: ${time.toFixed(2)} ms of ${LIMIT} allowed`,
  );
  if (!options.smoke && time > LIMIT)
    throw new Error('The store takes too long for a notification of prices');
}

const notification = (step: number) =>
  updateQuoteDelta({
    quotes: packBidAskChanges(
      ids.slice(0, CHANGES).map((instrumentId) => ({
        instrumentId,
        dataSourceId: 7,
        time: 1,
        bid: step,
        ask: step,
        bidVolume: 1,
        askVolume: 1,
        tickCount: 1,
      })),
    ),
  });

/**
 * The records refer to each other by number, and `notification` relies on the same ones:
 * instruments belong to feed 1, whose rule names datasource 7, where the quotes come from; the
 * deals and the figures belong to account 5.
 */
function market(): Action[] {
  const markup = fill(FeedRuleMarkup, { bid: -1, ask: 1 });
  const rules = [fill(FeedRule, { path: '', dataSourceId: 7, markup })];
  // Ids without a deal drop out through the empty array. Of the rest, multiples of 8 are sold and
  // the others bought, 25 of each.
  const deals = ids.flatMap((id) =>
    dealOn(id)
      ? Object.assign(new DealModel(), {
          id: dealOn(id)!,
          instrument: symbolOf(id),
          accountId: 5,
          direction: id % 8 ? 'buy' : 'sell',
          status: 'open',
          volume: 100,
          openPrice: createFromNumber(1.1, 5),
          netProfit: createFromNumber(0, 2),
          profitCurrency: 'USD',
          accountCurrency: 'EUR',
          profitCR: 0.9,
        })
      : [],
  );
  return [
    addFeedsAndDatasources({
      feeds: [fill(Feed, { id: 1, rules })],
      datasources: [fill(Datasource, { id: 7 })],
    }),
    addInstruments({
      instruments: ids.map((id) =>
        fill(Instrument, { id, symbol: symbolOf(id), path: '/Forex', feedIds: [1] }),
      ),
    }),
    updateCurrentAccount({
      stat: fill(AccountStats, { accountId: 5, balance: createFromNumber(1000, 2), margin: 100 }),
    }),
    addPositions({
      deals: new Map(deals.map((deal) => [deal.id!, deal])),
      positions: deals.map((deal) => ({ instrument: deal.instrument!, dealIds: [deal.id!] })),
      accountId: 5,
      sortBy: -16,
    }),
    addFirstQuotes({
      quotes: fill(QuoteValuesList, {
        quoteValues: ids.map((instrumentId) =>
          fill(QuoteValues, {
            instrumentId,
            symbol: symbolOf(instrumentId),
            dataSourceId: 7,
            tickSize: 0.00001,
            bid: 110_000 + instrumentId,
            ask: 110_010 + instrumentId,
            bidAskTime: 1_700_000_000,
          }),
        ),
      }),
    }),
  ];
}
