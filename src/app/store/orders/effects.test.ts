/*
 * Runs the order effects with the real reducers for orders, positions and sorting, against a
 * trading service that the test answers by hand. A dispatched load leaves a waiting request in
 * `lists` or `pages`; the test then answers it, sends notifications or changes the account in the
 * order that the case is about, and reads the selectors. Indexes such as `pages[1]` follow the
 * order of the requests, so a load added to a test shifts those after it.
 */
import { TestBed } from '@angular/core/testing';
import { Actions, ofType, provideEffects } from '@ngrx/effects';
import { provideStore, Store } from '@ngrx/store';
import { Subject } from 'rxjs';
import { fill } from '@core/codec/record';
import { SubscriptionService } from '@core/network/subscription.service';
import { updateActiveInstrument, updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { LOGGER } from '@core/tokens';
import { provideAnswers } from '@sdk/test-answers';
import { Deal } from '@sdk/trading/deal';
import { UpdateType } from '@sdk/trading/enums';
import { Order } from '@sdk/trading/order';
import { TradingService } from '@sdk/trading/trading-service';
import { changeCurrentAccount } from '../accounts/actions';
import { addPositions } from '../positions/actions';
import { DealModel } from '../positions/deal-model';
import { positionsOf } from '../positions/model';
import { positionsReducer } from '../positions/reducer';
import { subscribeQuotes, unsubscribeQuotes } from '../quotes/actions';
import { runtimeChecks } from '../runtime-checks';
import { sortingReducer } from '../sorting/reducer';
import { changeVolumeForInstrument, loadMoreInactiveOrders, loadOrderById, loadOrders } from './actions';
import * as OrdersEffects from './effects';
import { ordersReducer } from './reducer';
import {
  selectActiveOrders,
  selectClosableVolume,
  selectInactiveOrders,
  selectOrderById,
  selectOrdersError,
  selectSavedVolume,
} from './selectors';

type Values = Parameters<typeof fill<typeof Order.fields>>[1];
/**
 * A working limit order of account 1, unless `values` says otherwise: it is spread last and so
 * wins over the defaults.
 */
const order = (orderId: string, values: Values = {}) =>
  fill(Order, { orderId, accountId: 1, instrument: 'EURUSD', type: 'limit', status: 'active', ...values });

describe('the orders of the current account', () => {
  let store: Store;
  const notices = new Subject<Order>();
  /** Each request waits here for its answer. */
  let lists: { accountId: number; answer: Subject<Order[]> }[];
  let pages: { skip?: number; sortBy: number; answer: Subject<Order[]> }[];
  let single: Subject<Order>;

  // The ids are joined in the order of the map, so a comparison checks their places too. A list
  // that isn't loaded reads the same as an empty one.
  const active = () => [...(store.selectSignal(selectActiveOrders)()?.keys() ?? [])].join('');
  const past = () => [...(store.selectSignal(selectInactiveOrders)()?.keys() ?? [])].join('');
  const reconnect = () => store.dispatch(updateConnectionState({ status: ConnectionStatus.Connected }));
  // The ids are letters counted from a character code: `page(65, 3)` gives A, B and C, all filled.
  const page = (from: number, count: number) =>
    Array.from({ length: count }, (_, i) => order(String.fromCharCode(from + i), { status: 'filled' }));

  beforeEach(() => {
    lists = [];
    pages = [];
    single = new Subject();
    // Keeps each request beside a subject of its own, so that answers can come late, in another
    // order or as an error.
    const waiting =
      <Request>(requests: (Request & { answer: Subject<Order[]> })[]) =>
      (request: Request) => {
        const answer = new Subject<Order[]>();
        requests.push({ ...request, answer });
        return answer;
      };
    TestBed.configureTestingModule({
      providers: [
        provideStore(
          { orders: ordersReducer, positions: positionsReducer, sortingState: sortingReducer },
          { runtimeChecks },
        ),
        provideEffects(OrdersEffects),
        provideAnswers(TradingService, {
          onOrder: () => notices,
          tradingOrderGet: () => single,
          tradingOrderGetList: waiting(lists),
          tradingOrderGetHistory: waiting(pages),
        }),
        { provide: SubscriptionService, useValue: { keepSubscribed: () => {} } },
        { provide: LOGGER, useValue: { error: () => undefined } },
      ],
    });
    store = TestBed.inject(Store);
  });

  it('are loaded also when a notification came first, and then not again', () => {
    store.dispatch(loadOrders(1));
    lists[0]!.answer.next([order('A')]);
    // A new connection unloads the orders. The notification after it leaves B alone in the list,
    // which must not pass for a complete one.
    reconnect();
    notices.next(order('B', { updateType: UpdateType.UPD_CREATE }));
    expect(active()).toBe('B');
    store.dispatch(loadOrders(1));
    lists[1]!.answer.next([order('A'), order('B')]);
    // Now the list is complete for this account, so the third load sends no request and `lists`
    // stays at 2.
    store.dispatch(loadOrders(1));
    expect([active(), lists.length]).toEqual(['AB', 2]);
  });

  it('are never those of the account that the client has left', () => {
    store.dispatch(loadOrders(1));
    // The change of account ends both commands, so the two answers below reach nobody.
    store.dispatch(changeCurrentAccount({ accountId: 2 }));
    lists[0]!.answer.next([order('A')]);
    pages[0]!.answer.next([order('P')]);
    expect([active(), past()]).toEqual(['', '']);
    store.dispatch(loadOrders(2));
    lists[1]!.answer.next([order('C', { accountId: 2 })]);
    // A belongs to account 1 by default, so its notification must not join the list of account 2.
    notices.next(order('A', { updateType: UpdateType.UPD_UPDATE }));
    expect([lists[1]!.accountId, active()]).toEqual([2, 'C']);
  });

  it('are not shown as those of the next account, though a screen asked for them in between', () => {
    // Here the account changes before the load, so it can't end the commands. The answers for
    // account 1 do arrive, and have to be refused by the account they are for.
    store.dispatch(changeCurrentAccount({ accountId: 2 }));
    store.dispatch(loadOrders(1));
    lists[0]!.answer.next([order('A')]);
    pages[0]!.answer.next([order('P')]);
    store.dispatch(loadOrders(2));
    notices.next(order('A', { updateType: UpdateType.UPD_UPDATE }));
    expect([active(), past()]).toEqual(['', '']);
  });

  it('take their places by what became of them', () => {
    store.dispatch(changeVolumeForInstrument({ instrument: 'EURUSD', volume: 7 }));
    store.dispatch(loadOrders(1));
    lists[0]!.answer.next([order('A'), order('B')]);
    pages[0]!.answer.next([order('P', { status: 'filled' })]);
    notices.next(order('C', { updateType: UpdateType.UPD_CREATE }));
    notices.next(order('A', { updateType: UpdateType.UPD_UPDATE, volume: 5 }));
    notices.next(order('B', { updateType: UpdateType.UPD_UPDATE, status: 'canceled' }));
    // The new C goes to the end of the working orders, while the cancelled B moves to the top of
    // the past ones.
    expect([active(), past()]).toEqual(['AC', 'BP']);
    expect(store.selectSignal(selectActiveOrders)()!.get('A')!.volume).toBe(5);
    // The orders go with the account, but the chosen volume of 7 stays.
    store.dispatch(changeCurrentAccount({ accountId: 2 }));
    expect(store.selectSignal(selectActiveOrders)()).toBeNull();
    expect(store.selectSignal(selectSavedVolume({ instrument: 'EURUSD' }))()).toBe(7);
  });

  it('are told by what was notified since the request, and not by its late answer', () => {
    const changed = { updateType: UpdateType.UPD_UPDATE };
    store.dispatch(loadOrders(1));
    // While both requests wait, N is created, B changes its volume and C is filled. The answers
    // that follow still have the old B and C.
    notices.next(order('N', { updateType: UpdateType.UPD_CREATE }));
    notices.next(order('B', { ...changed, volume: 5 }));
    notices.next(order('C', { ...changed, status: 'filled' }));
    lists[0]!.answer.next([order('A'), order('B'), order('C')]);
    pages[0]!.answer.next([order('P', { status: 'filled' })]);
    // N follows at the end and C is gone from the working orders. C is also put before P, though
    // the answered page lacks it.
    expect([active(), past()]).toEqual(['ABN', 'CP']);
    expect(store.selectSignal(selectActiveOrders)()!.get('B')!.volume).toBe(5);
  });

  it('have ended for good, also when the past ones are refused before the working ones come', () => {
    store.dispatch(loadOrders(1));
    notices.next(order('C', { updateType: UpdateType.UPD_UPDATE, status: 'filled' }));
    // With the page refused, the past list can't serve to tell that C has ended. The notification
    // itself must keep C out of the working orders.
    pages[0]!.answer.error(new Error('busy'));
    lists[0]!.answer.next([order('A'), order('C')]);
    expect(active()).toBe('A');

    store.dispatch(loadOrderById(2, 'X'));
    const ended = { accountId: 2, updateType: UpdateType.UPD_UPDATE, status: 'canceled' } as const;
    notices.next(order('X', ended));
    // The answer still has X as active, but the cancellation was notified after the request and
    // counts as newer.
    single.next(order('X', { accountId: 2 }));
    expect(store.selectSignal(selectOrderById({ id: 'X' }))()?.status).toBe('canceled');
  });

  it('lack no row of the past when one ends between two pages', () => {
    store.dispatch(loadOrders(1));
    lists[0]!.answer.next([order('a')]);
    // These are A to T, 20 rows. The cancelled order then becomes the 21st row held, at the top.
    pages[0]!.answer.next(page(65, 20));
    notices.next(order('a', { updateType: UpdateType.UPD_UPDATE, status: 'canceled' }));
    store.dispatch(loadMoreInactiveOrders({ accountId: 1 }));
    // the server has it first, or somewhere else by another sorting
    pages[1]!.answer.next(page(84, 5));
    // `skip` is 20 and not 21, so the row that came by notification isn't counted. The server's
    // list has moved down by one, so its next page begins with T again, which is merged by its id:
    // 1 + 20 + 4 rows.
    expect([pages[1]!.skip, past()]).toEqual([20, 'aABCDEFGHIJKLMNOPQRSTUVWX']);
  });

  it('leave the active instrument to the client when one that he asked for comes late', () => {
    const types: string[] = [];
    // Collects the types of all actions from here on, to show that none of them picks an
    // instrument.
    TestBed.inject(Actions).subscribe(({ type }) => types.push(type));
    store.dispatch(loadOrderById(1, 'A'));
    single.next(order('A'));
    expect(store.selectSignal(selectOrderById({ id: 'A' }))()?.instrument).toBe('EURUSD');
    expect(types).not.toContain(updateActiveInstrument.type);
  });

  it('can close what is open, whatever was closed while the positions were on their way', () => {
    // Both deals have 3 contracts, so a sum that took in the closed one would be 6.
    const deals = (['closed', 'open'] as const).map((status) =>
      fill(Deal, { id: status, instrument: 'EURUSD', direction: 'buy', contracts: 3, status }),
    );
    store.dispatch(
      addPositions({
        deals: new Map(deals.map((deal) => [deal.id!, new DealModel(deal.backingObject)])),
        positions: positionsOf(deals),
        accountId: 1,
        sortBy: 0,
      }),
    );
    const closable = selectClosableVolume({ symbol: 'EURUSD', direction: 'buy' });
    expect(store.selectSignal(closable)()).toBe(3);
  });

  it('come page by page, each page once', () => {
    store.dispatch(loadOrders(1, -8));
    pages[0]!.answer.next(page(65, 20));
    store.dispatch(loadMoreInactiveOrders({ accountId: 1 }));
    // The page before is still under way, so this request is dropped: otherwise the same 20 rows
    // would be asked for twice.
    store.dispatch(loadMoreInactiveOrders({ accountId: 1 }));
    // The first page takes the sorting of its action. The next one takes it from the sorting
    // state, which is 0 here.
    expect(pages.map(({ skip, sortBy }) => [skip, sortBy])).toEqual([
      [undefined, -8],
      [20, 0],
    ]);
    // the first page again: what comes of the second no longer fits
    store.dispatch(loadOrders(1));
    pages[2]!.answer.next(page(65, 20));
    // `loadOrders` has ended this command, so its three rows are not added to the new first page.
    pages[1]!.answer.next(page(97, 3));
    expect(past()).toHaveLength(20);
    store.dispatch(loadMoreInactiveOrders({ accountId: 1 }));
    // Three rows are less than a full page, which marks the end of the list.
    pages[3]!.answer.next(page(97, 3));
    // With the command complete, no page under way can be the reason why the last request isn't
    // sent.
    pages[3]!.answer.complete();
    store.dispatch(loadMoreInactiveOrders({ accountId: 1 }));
    // 20 + 3 rows are held, and the fifth load has sent no request.
    expect([past().length, pages.length]).toEqual([23, 4]);
  });

  it('hold the price of their instrument as long as they wait', () => {
    // Collects the subscriptions in their order, each with its symbols on one line.
    const holds: string[] = [];
    TestBed.inject(Actions)
      .pipe(ofType(subscribeQuotes, unsubscribeQuotes))
      .subscribe(({ type, items }) => holds.push(`${type} ${items.map(({ symbol }) => symbol)}`));
    store.dispatch(loadOrders(1));
    lists[0]!.answer.next([order('A'), order('B'), order('C', { instrument: 'TSLA' })]);
    // B still waits on EURUSD, so the price must not be given back yet.
    notices.next(order('A', { updateType: UpdateType.UPD_UPDATE, status: 'filled' }));
    // an order of another account, whose price was never held for it
    notices.next(order('X', { accountId: 2, updateType: UpdateType.UPD_UPDATE, status: 'filled' }));
    notices.next(order('B', { updateType: UpdateType.UPD_UPDATE, status: 'filled' }));
    // Two orders on EURUSD make one subscription, which ends with B, the last of them. TSLA stays
    // held for C.
    expect(holds).toEqual(['[Quote] Subscribe EURUSD,TSLA', '[Quote] Unsubscribe EURUSD']);
  });

  it('show that a page is missing until it is asked for again', () => {
    const failed = store.selectSignal(selectOrdersError);
    store.dispatch(loadOrders(1));
    pages[0]!.answer.error(new Error('busy'));
    expect(failed()).toBe(true);
    // The retry goes through the command for further pages, though no first page ever came.
    store.dispatch(loadMoreInactiveOrders({ accountId: 1 }));
    pages[1]!.answer.next(page(65, 2));
    // The new page clears the error and fills the list from its start.
    expect([failed(), past()]).toEqual([false, 'AB']);
  });
});
