import { createAction, props } from '@ngrx/store';
import type { Decimal } from '@core/codec/decimals';
import type { DealFilter } from '@sdk/trading/deal';
import type { Bottomed, HistoryPage, HistoryPeriod } from './model';

/** `req` names the period in milliseconds: from 0 when it has no start, and without an end when it has none. */
export type HistoryRequest = { req: Pick<DealFilter, 'fromCloseTime' | 'toCloseTime'>; sortBy: number };

/** Begins the list anew, and asks for its sums. */
export const loadHistory = createAction('[TTP History] load items', props<HistoryRequest>());
export const loadMoreHistory = createAction('[TTP History] load additional items', props<HistoryRequest>());
export const addHistoryItems = createAction(
  '[TTP History] add items',
  props<HistoryPage & { collectionsBottomed: Bottomed }>(),
);
export const addHistorySums = createAction(
  '[TTP History] add items profit',
  props<{ trades: Decimal; trans: number; payments: Decimal }>(),
);
/** Drops what was loaded for another period. */
export const setHistoryPeriod = createAction('[TTP History] set period', props<HistoryPeriod>());
export const loadHistoryError = createAction('[TTP History] error');
