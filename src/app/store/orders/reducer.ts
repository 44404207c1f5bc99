import { createReducer, on } from '@ngrx/store';
import type { Order } from '@sdk/trading/order';
import { changeCurrentAccount } from '../accounts/actions';
import { withItems, withoutKeys } from '../maps';
import { isNews } from '../positions/model';
import { setupOrdersSorting, updateOrdersSorting } from '../sorting/actions';
import * as Orders from './actions';
import { DEFAULT_SORTING, hasEnded, orderComparator, type OrderModel } from './model';

type OrderMap = ReadonlyMap<string, OrderModel>;

/** The orders of the current account, by id; null until they are loaded. */
export interface OrdersState {
  /** Whose orders these are; it stays when they are unloaded. */
  accountId: number | null;
  /** In the order of the list. */
  activeOrders: OrderMap | null;
  /** Whether the active orders are all there: a notification may have begun the map. */
  isActiveComplete: boolean;
  /** Those that ended meanwhile, then the pages of the history. */
  inactiveOrders: OrderMap | null;
  /** The order that a push message opened. */
  pushOrder: OrderModel | null;
  /** How many rows of the history its pages have brought; the next one begins behind them. */
  inactiveOrdersLoaded: number;
  /** The history has no further page. */
  inactiveOrdersBottomed: boolean;
  volumeMap: Orders.SavedVolumes | null;
  ordSortingValue: number;
  activeOrdersError: boolean;
  inactiveOrdersError: boolean;
}

const noLists = {
  accountId: null,
  activeOrders: null,
  isActiveComplete: false,
  inactiveOrders: null,
  inactiveOrdersLoaded: 0,
  inactiveOrdersBottomed: false,
};

const initial: OrdersState = {
  ...noLists,
  pushOrder: null,
  volumeMap: null,
  ordSortingValue: DEFAULT_SORTING,
  activeOrdersError: false,
  inactiveOrdersError: false,
};

const none: OrderMap = new Map();
const idOf = ({ orderId }: Order) => orderId;
const sorted = (orders: Iterable<OrderModel>, sortValue: number) =>
  withItems(none, [...orders].sort(orderComparator(sortValue)), idOf);

export const ordersReducer = createReducer(
  initial,
  // another account's orders don't stand in for those that are coming, and what is notified from now on counts
  on(Orders.loadOrders, (state, { accountId }) => ({
    ...state,
    ...(state.accountId !== accountId && { ...noLists, accountId }),
    inactiveOrdersLoaded: 0,
    activeOrdersError: false,
    inactiveOrdersError: false,
  })),
  on(Orders.loadMoreInactiveOrders, (state) => ({ ...state, inactiveOrdersError: false })),
  on(Orders.addActiveOrders, (state, { accountId, sortBy, orders }) => ({
    ...state,
    accountId,
    activeOrders: sorted(orders, sortBy),
    isActiveComplete: true,
  })),
  on(Orders.addInactiveOrders, (state, { orders, ended, collectionBottomed }) => ({
    ...state,
    inactiveOrders: withItems(none, [...ended, ...orders], idOf),
    inactiveOrdersLoaded: orders.length,
    inactiveOrdersBottomed: collectionBottomed,
  })),
  on(Orders.addMoreInactiveOrders, (state, { orders, collectionBottomed }) => ({
    ...state,
    inactiveOrders: withItems(state.inactiveOrders ?? none, orders, idOf),
    inactiveOrdersLoaded: state.inactiveOrdersLoaded + orders.length,
    inactiveOrdersBottomed: collectionBottomed,
  })),
  on(Orders.addPushOrder, (state, { order }) => ({ ...state, pushOrder: order })),
  on(Orders.unsubscribeOrders, changeCurrentAccount, ({ accountId, volumeMap, ordSortingValue }) => ({
    ...initial,
    accountId,
    volumeMap,
    ordSortingValue,
  })),
  on(Orders.unloadOrders, ({ accountId, volumeMap }) => ({ ...initial, accountId, volumeMap })),
  on(Orders.orderNtfUpdate, withNotified),
  on(setupOrdersSorting, (state, { current }) => withSorting(state, current)),
  on(updateOrdersSorting, (state, { sortValue }) => ({
    ...withSorting(state, sortValue),
    ordSortingValue: sortValue,
  })),
  on(Orders.setSavedVolumes, (state, { volumes }) => ({ ...state, volumeMap: volumes ?? {} })),
  on(Orders.forgetVolumes, (state) => ({ ...state, volumeMap: {} })),
  on(Orders.changeVolumeForInstrument, (state, { instrument, volume }) => ({
    ...state,
    volumeMap: { ...state.volumeMap, [instrument]: volume },
  })),
  on(Orders.loadOrdersError, (state) => ({ ...state, activeOrdersError: true })),
  on(Orders.loadInactiveOrdersError, (state) => ({
    ...state,
    // without a first page, the rows that are still there may be those of another sorting
    ...(!state.inactiveOrdersLoaded && { inactiveOrders: null, inactiveOrdersBottomed: false }),
    inactiveOrdersError: true,
  })),
);

const withSorting = (state: OrdersState, sortValue: number): OrdersState =>
  state.activeOrders ? { ...state, activeOrders: sorted(state.activeOrders.values(), sortValue) } : state;

/** A working order takes its place among the others; one that has ended moves to the front of the past ones. */
function withNotified(
  state: OrdersState,
  { orderWithPreviousState: order, sortBy }: ReturnType<typeof Orders.orderNtfUpdate>,
): OrdersState {
  const { accountId, activeOrders, inactiveOrders, pushOrder } = state;
  // it may be of another account, whose other orders nobody sees
  if (pushOrder && pushOrder.orderId === order.orderId) state = { ...state, pushOrder: order };
  if (order.accountId !== accountId || !isNews(order)) return state;
  if (!hasEnded(order)) {
    const orders = withItems(activeOrders ?? none, [order], idOf);
    return { ...state, activeOrders: sorted(orders.values(), sortBy) };
  }
  const id = order.orderId ?? '';
  const past = withoutKeys(inactiveOrders ?? none, [id]);
  return {
    ...state,
    activeOrders: withoutKeys(activeOrders ?? none, [id]),
    inactiveOrders: withItems(none, [order, ...past.values()], idOf),
  };
}
