import { createFeatureSelector, createSelector } from '@ngrx/store';
import type { Direction } from '@sdk/trading/enums';
import type { InstrumentOnFeed } from '../feeds/model';
import { selectDealPrices, selectLiveDeals, selectPositionByInstrument } from '../positions/selectors';
import { itemKey } from '../quotes/model';
import { closableVolume, type Exposure, netVolume, type OrderModel } from './model';
import type { OrdersState } from './reducer';

export const selectOrdersState = createFeatureSelector<OrdersState>('orders');
/** Whose orders these are, or are being loaded. */
export const selectOrdersAccountId = createSelector(selectOrdersState, (state) => state.accountId);
/** By id; null while they aren't loaded. */
export const selectActiveOrders = createSelector(selectOrdersState, (state) => state.activeOrders);
/** Null until the list has come, though a notification may have brought one before. */
export const selectAllActiveOrders = createSelector(
  selectOrdersState,
  ({ activeOrders, isActiveComplete }) => (isActiveComplete ? activeOrders : null),
);
export const selectInactiveOrders = createSelector(selectOrdersState, (state) => state.inactiveOrders);
export const selectInactiveOrdersBottomed = createSelector(
  selectOrdersState,
  (state) => state.inactiveOrdersBottomed,
);
export const selectInactiveOrdersPaging = createSelector(
  selectOrdersState,
  ({ inactiveOrdersLoaded, inactiveOrdersBottomed }) => ({
    count: inactiveOrdersLoaded,
    bottomed: inactiveOrdersBottomed,
  }),
);
export const selectOrdersError = createSelector(
  selectOrdersState,
  (state) => state.activeOrdersError || state.inactiveOrdersError,
);
export const selectOrdersSortingValue = createSelector(selectOrdersState, (state) => state.ordSortingValue);

interface OrderId {
  readonly id: string;
}
export const selectActiveOrderById = ({ id }: OrderId) =>
  createSelector(selectActiveOrders, (orders) => orders && orders.get(id));
export const selectInactiveOrderById = ({ id }: OrderId) =>
  createSelector(selectInactiveOrders, (orders) => orders && orders.get(id));
export const selectOrderById = ({ id }: OrderId) =>
  createSelector(selectOrdersState, ({ activeOrders, inactiveOrders, pushOrder }): OrderModel | null => {
    const order = activeOrders?.get(id) ?? inactiveOrders?.get(id);
    return order ?? (pushOrder?.orderId === id ? pushOrder : null);
  });
/** Neither list will bring it: each is there without it, or failed. Of the past orders only some pages are loaded. */
export const selectIsOrderUnlisted = (id: OrderId) =>
  createSelector(
    selectOrdersState,
    selectOrderById(id),
    (state, order) =>
      !order &&
      (state.isActiveComplete || state.activeOrdersError) &&
      (!!state.inactiveOrders || state.inactiveOrdersError),
  );

/** The volume that the client last chose; null until the stored ones have been read. */
export const selectSavedVolume = ({ instrument }: { readonly instrument: string }) =>
  createSelector(selectOrdersState, ({ volumeMap }) => volumeMap && volumeMap[instrument]);

/** The instruments, each on its feed, whose prices the client's money hangs on: of live deals and working orders. */
export const selectTradedItems = createSelector(
  selectLiveDeals,
  selectActiveOrders,
  (deals, orders): ReadonlyMap<string, InstrumentOnFeed> => {
    const traded = [...deals, ...(orders?.values() ?? [])];
    const items = traded.map(({ instrument, feedId }) => ({ symbol: instrument, feedId }));
    return new Map(items.map((item) => [itemKey(item), item]));
  },
);

const selectExposure = (symbol: string) =>
  createSelector(
    selectPositionByInstrument({ instrument: symbol }),
    selectDealPrices,
    selectActiveOrders,
    (position, deals, orders): Exposure => {
      return {
        // one that was closed stays among them until the next loading
        deal: position?.dealIds.map((id) => deals?.get(id)).find((deal) => deal?.status === 'open'),
        executing: [...(orders?.values() ?? [])].filter(
          ({ instrument, status }) => instrument === symbol && status === 'in execution',
        ),
      };
    },
  );

export const selectNetVolume = ({ symbol }: { readonly symbol: string }) =>
  createSelector(selectExposure(symbol), netVolume);
export const selectClosableVolume = ({
  symbol,
  direction,
}: {
  readonly symbol: string;
  readonly direction: Direction;
}) => createSelector(selectExposure(symbol), (exposure) => closableVolume(exposure, direction));
