/*
 * Declares the actions through which the copy-trading screens, the effects and the reducer talk to
 * one another. For a list of sections, the load action empties what is held and starts a request,
 * the add action brings the answer, and the clear action empties the list without asking. A
 * request that fails ends in the one error action that all the screens share. Choices such as
 * sorting, segment or deal filter are only kept in the state by the reducer.
 */
import { createAction, props } from '@ngrx/store';
import type { ArrangementType } from '@sdk/arrangement/arrangement-type';
import type { CopyTradeSection } from '@sdk/arrangement/copy-trade-sections';
import type { ProviderCardSection } from '@sdk/arrangement/provider-card';
import type { DealFilter } from '@sdk/trading/deal';
import type { FilterChange } from '../filter-chips';
import type { DealModel } from '../positions/deal-model';
import type { CopyTraderDetails, FilterConfig, RatingFilterEntry, TraderTab } from './model';

const account = props<{ accountId: number }>();
const sections = props<{ sections: readonly CopyTradeSection[] }>();
/**
 * `period` is the one being asked for; the held section changes only when the answer comes back as
 * a section action.
 */
const sectionPeriod = props<{ traderId: number; sectionName: string; period: string }>();
const cardSection = props<{ traderId: number; section: ProviderCardSection }>();

export const resetCopyTrading = createAction('[Copy] reset');
export const copyError = createAction('[Copy] Error', props<{ error: unknown }>());
export const updateOrigin = createAction(
  '[Copy] Update origin',
  props<{ origin: ArrangementType | undefined }>(),
);
export const loadFilterFields = createAction('[Copy] Load Filter Fields');
export const addFilterFields = createAction('[Copy] Add Filter Fields', props<FilterConfig>());

export const loadTop = createAction('[Copy] Load Top Sections', account);
export const addTop = createAction('[Copy] Add Top Sections', sections);
export const clearTop = createAction('[Copy] Clear Top Sections');

export const loadSubscriptions = createAction('[Copy] Load Subscriptions Sections', account);
export const addSubscriptions = createAction('[Copy] Add Subscriptions Sections', sections);
export const clearSubscriptions = createAction('[Copy] Clear Subscriptions Sections');
/**
 * `order` repeats the order of the section. The reducer places the section by `section.order`,
 * while the effect that follows the open trader remembers each list by `order`, so both must be
 * the same number.
 */
export const upsertSubscriptions = createAction(
  '[Copy] Upsert Subscriptions Sections',
  props<{ order: number | null; section: CopyTradeSection }>(),
);

export const loadStrategy = createAction('[Copy] Load Strategy Sections', account);
export const addStrategy = createAction('[Copy] Add Strategy Sections', sections);
export const clearStrategy = createAction('[Copy] Clear Strategy Sections');

export const loadRating = createAction('[Copy] Load Rating Sections', account);
export const addRating = createAction('[Copy] Add Rating Sections', sections);
export const clearRating = createAction('[Copy] Clear Rating Sections');
/**
 * Starts the same request as the plain rating load. That request reads `favoritesOnly` from the
 * store and not from the action, which works because reducers run before effects see an action.
 */
export const loadFavoritesRating = createAction(
  '[Copy] Load Favorites Rating Sections',
  props<{ accountId: number; favoritesOnly: boolean }>(),
);
export const updateRatingSorting = createAction('[Copy] Update Rating Sorting', props<{ sort: 1 | -1 }>());
export const updateRatingFiltering = createAction(
  '[Copy] Update Rating Filtering',
  (change: FilterChange<RatingFilterEntry>) => change,
);
/**
 * Takes away the period chip of the initial state too, and empties the rating's sections.
 */
export const clearRatingFiltering = createAction('[Copy] Clear Rating Filtering');

/** Without an account for the current one. */
export const loadTraderDetails = createAction(
  '[Copy] Load Trader Details',
  props<{ traderId: number; accountId?: number }>(),
);
/**
 * Replaces the whole card, periods included, so it suits only the first answer after a load.
 */
export const addTraderDetails = createAction(
  '[Copy] Add Trader Details',
  props<{ info: CopyTraderDetails }>(),
);
/** The trader on the page as he is now; the periods that the client has chosen there stay. */
export const renewTraderDetails = createAction(
  '[Copy] Renew Trader Details',
  props<{ info: CopyTraderDetails }>(),
);
export const clearTraderDetails = createAction('[Copy] Clear Trader Details');
/**
 * Flips the flag on the held card; with no card held the state stays as it is.
 */
export const toggleTraderFav = createAction('[Copy] Toggle Trader Fav');
export const loadTraderDeals = createAction('[Copy] Load Trader Deals', props<{ req: DealFilter }>());
export const addTraderDeals = createAction(
  '[Copy] Add Trader Deals',
  props<{ deals: readonly DealModel[] }>(),
);

export const updateTraderPeriod = createAction('[Copy] Trader Update Section by Period', sectionPeriod);
export const setTraderSection = createAction('[Copy] Trader Set Section', cardSection);
/**
 * Shares its request with the trader's period action; the type of the action decides which card
 * receives the answer.
 */
export const updateProviderPeriod = createAction('[Copy] Provider Update Section by Period', sectionPeriod);
export const setProviderSection = createAction('[Copy] Provider Set Section', cardSection);

/**
 * Leads to a fresh page state only if the trader differs from the one held, so reopening the same
 * trader keeps his segment and filters.
 */
export const checkTraderState = createAction('[Copy] Trader State Check', props<{ traderId: number }>());
export const initTraderState = createAction('[Copy] Trader State Init', props<{ traderId?: number }>());
/**
 * The filter is stored under the segment selected at that moment, so a change of segment has to be
 * dispatched first.
 */
export const setDealFilter = createAction('[Copy] Trader State Set Deal Filter', props<{ filter: string }>());
export const setTraderSegment = createAction(
  '[Copy] Trader State Set Segment',
  props<{ segment: TraderTab }>(),
);
