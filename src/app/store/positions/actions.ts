import { createAction, props } from '@ngrx/store';
import type { CommandError } from '@core/errors/command-error';
import type { Deal } from '@sdk/trading/deal';
import type { TradingError } from '@sdk/trading/trading-error';
import type { QuoteModel } from '../quotes/model';
import type { DealModel } from './deal-model';
import type { PositionEntry } from './model';

type Deals = ReadonlyMap<string, DealModel>;

/** Loads the account's deals unless they are there. */
export const loadPositions = createAction('[Trading] Load Positions', props<{ accountId: number }>());
export const addPositions = createAction(
  '[Trading] Add Positions',
  props<{
    deals: Deals;
    positions: readonly PositionEntry[];
    accountId: number;
    sortBy: number;
    /** Prices that came while the deals were on their way. */
    quotes?: readonly QuoteModel[];
  }>(),
);
/** `deals` are those whose currency rates are given back. */
export const unloadPositions = createAction('[Trading] Unload positions', props<{ deals: Deals }>());
export const loadPositionsError = createAction('[Trading] Positions Error');

// The single deal is the one that a screen has opened on its own.

/** Fetches a deal that the store doesn't hold and makes it the single one. */
export const loadDealById = createAction('[Trading] Load Deal by ID', props<{ dealId: string }>());
/** The client has no such deal. */
export const dealMissing = createAction('[Trading] Deal missing', props<{ dealId: string }>());
export const addSingleDeal = createAction('[Trading] Add deal from Push', props<{ deal: DealModel }>());
export const unloadSingleDeal = createAction('[Trading] Unload single deal', props<{ deal: DealModel }>());
/** Sets properties of a deal in the app alone, and makes it the single one. */
export const updateDeal = createAction(
  '[Trading] Deal update',
  (payload: { deal: DealModel; props?: Partial<DealModel> }) => payload,
);
/** For a deal that was valued elsewhere. The app's own are valued by the selectors, with every price. */
export const updateDealByPrices = createAction(
  '[Trading] Update deal by Quote or Conversion',
  props<{ deal: DealModel }>(),
);

export const dealNtf = createAction('[Trading] Deal ntf', props<{ deal: Deal }>());
export const dealOpened = createAction('[Trading] Deal opened', props<{ deal: Deal }>());
export const dealClosed = createAction('[Trading] Deal closed', props<{ deal: Deal }>());
/** Tells how a change of the deal ended: well when there is no error. */
export const dealShowNotification = createAction(
  '[Trading] Deal show notification',
  props<{ deal: Deal; error?: TradingError | CommandError }>(),
);
