import { createAction, props } from '@ngrx/store';
import type { CommandError } from '@core/errors/command-error';
import type { Order } from '@sdk/trading/order';
import type { TradingError } from '@sdk/trading/trading-error';
import { DEFAULT_SORTING, type OrderModel } from './model';

// A sort value is a number of `OrderField`, negative for descending order.

/** Loads the working orders unless they are there, and the first page of the past ones. */
export const loadOrders = createAction(
  '[Order] Load orders, both active and inactive',
  (accountId: number, sortBy: number = DEFAULT_SORTING) => ({ accountId, sortBy }),
);
export const loadMoreInactiveOrders = createAction(
  '[Order] Load more inactive orders',
  props<{ accountId: number }>(),
);
export const loadOrderById = createAction(
  '[Order] Load order by id',
  (accountId: number, orderId: string) => ({ accountId, orderId }),
);
export const addActiveOrders = createAction(
  '[Order] Add active orders',
  props<{ accountId: number; sortBy: number; orders: readonly OrderModel[] }>(),
);
type Page = {
  orders: readonly OrderModel[];
  /** There is nothing more to load. */
  collectionBottomed: boolean;
};
export const addInactiveOrders = createAction(
  '[Order] Add inactive orders',
  /** `ended` since the page was asked for. */
  props<Page & { ended: readonly OrderModel[] }>(),
);
export const addMoreInactiveOrders = createAction('[Order] Add more inactive orders', props<Page>());
export const addPushOrder = createAction('[Order] Add order from push', props<{ order: OrderModel }>());
export const loadOrdersError = createAction('[Order] active load error');
export const loadInactiveOrdersError = createAction('[Order] inactive load error');
export const unloadOrders = createAction('[Order] Unload orders');
export const unsubscribeOrders = createAction('[Order] Unsubscribe orders');

export const orderNtf = createAction('[Order] NTF init', props<{ order: Order }>());
export const orderNtfUpdate = createAction(
  '[Order] NTF update',
  props<{ orderWithPreviousState: OrderModel; sortBy: number }>(),
);

// What the client is told of.
type Notified = { order: Order };
export const orderPendingCreated = createAction(
  '[Order] NTF pending created order',
  props<Notified & { showPrice: boolean }>(),
);
export const orderPendingModified = createAction('[Order] NTF pending modified order', props<Notified>());
export const orderRejectedByLp = createAction('[Order] NTF rejected by lp', props<Notified>());
export const orderCancelledByUser = createAction('[Order] NTF cancelled by user', props<Notified>());
// The next two have notices, and nothing raises them: the server tells of every cancellation alike.
/** `message` is a translation key. */
export const orderCancelledByServer = createAction(
  '[Order] NTF cancelled by server',
  props<Notified & { message: string }>(),
);
export const orderCancelledByLp = createAction('[Order] NTF cancelled by lp', props<Notified>());
/** `errorPayload` fills the text of the error. */
export const orderRejected = createAction(
  '[Order] Rejected',
  props<
    Notified & { error: TradingError | CommandError; errorPayload?: Readonly<Record<string, unknown>> }
  >(),
);

/** The last volume that the client chose for each instrument. */
export type SavedVolumes = Readonly<Record<string, number>>;
export const setSavedVolumes = createAction(
  '[Order] saved volumes from idb',
  props<{ volumes: SavedVolumes | null }>(),
);
/** They were another client's. */
export const forgetVolumes = createAction('[Order] forget saved volumes');
export const changeVolumeForInstrument = createAction(
  '[Order] save new volume for instrument',
  props<{ instrument: string; volume: number }>(),
);
