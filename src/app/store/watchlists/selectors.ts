/*
 * Turns the watchlist state into what the screens show. Small selectors pick one field each, and
 * the larger ones combine them with the account, the identity and the instruments; being memoized,
 * they compute again only when an input has changed. Ids are resolved through the map of lists, so
 * that the results follow later edits and pushes. Null mostly stands for what isn't known yet,
 * which a screen can tell from an empty result.
 */
import { createSelector } from '@ngrx/store';
import { selectIdentity } from '@core/state/selectors';
import type { Watchlist } from '@sdk/instruments/watchlist';
import { selectCurrentAccount, selectHasNoAccount, selectSettledAccountId } from '../accounts/selectors';
import { selectInstruments } from '../instruments/selectors';
import { selectWatchlistState } from './home-selectors';
import { idOf, isUserWatchlistType } from './lists';
import { effectiveWatchlist, systemWatchlistsFor, visibleVariants } from './model';

/**
 * Pairs a list with its id; `as const` keeps the type a tuple instead of an array of either.
 */
const withId = (list: Watchlist) => [idOf(list), list] as const;

export const selectWatchlists = createSelector(selectWatchlistState, (state) => state.watchlists);
/** Also while no lists are loaded. */
export const selectChosenWatchlistId = createSelector(
  selectWatchlistState,
  (state) => state.wlIdHexFromStorage,
);
const selectUsers = createSelector(selectWatchlistState, (state) => state.users);
const selectSystems = createSelector(selectWatchlistState, (state) => state.systems);
export const selectSystemWatchlistTimeframe = createSelector(
  selectWatchlistState,
  (state) => state.currentSystemWlTimeframe,
);
export const selectUserWatchlistSort = createSelector(
  selectWatchlistState,
  (state) => state.currentUserWlSort,
);
export const selectExpandedCategories = createSelector(
  selectWatchlistState,
  (state) => state.wlUI.expandedCategories,
);

/**
 * Gives the lists once own and system ones are both there. `appendWatchlist` can create a map and
 * a set of own ids before any load, but `systems` is still null then, so that doesn't count as
 * loaded.
 */
export const selectLoadedWatchlists = createSelector(
  selectWatchlists,
  selectUsers,
  selectSystems,
  (lists, users, systems) => users && systems && lists,
);

/** As it is held now: it follows later updates of the list. */
export const selectCurrentWatchlist = createSelector(
  selectWatchlistState,
  ({ watchlists, currentWatchlist }) => watchlists?.get(idOf(currentWatchlist)),
);

/**
 * Whom lists and sections are for: a client on an account, or somebody who has none. Null until that is known, and
 * while he moves to another account.
 */
export const selectViewer = createSelector(
  selectIdentity,
  selectCurrentAccount,
  selectSettledAccountId,
  selectHasNoAccount,
  (identity, account, settledId, hasNoAccount) => {
    // These viewers need not wait for an account. The object around the undefined account sets
    // this answer apart from null, which means not known yet.
    if (identity?.isGuest || (identity && hasNoAccount)) return { account: undefined };
    // The settled id serves as a condition only; the account handed on is the current one.
    return identity && account && settledId ? { account } : null;
  },
);
const selectMarginMethod = createSelector(selectCurrentAccount, (account) => account?.marginMethod);

/**
 * Null while the viewer isn't known, since the choice depends on the margin method of his account,
 * and also when no list results.
 */
export const selectEffectiveWatchlist = createSelector(
  selectWatchlistState,
  selectViewer,
  (state, viewer) => (viewer && effectiveWatchlist(state, viewer.account?.marginMethod)) ?? null,
);

/**
 * The order is that of `users`, not of the map, where a created list comes first. An id without a
 * list in the map is skipped by way of the empty array.
 */
export const selectUserWatchlists = createSelector(
  selectWatchlists,
  selectUsers,
  (lists, users) => users && [...users].flatMap((id) => lists?.get(id) ?? []).map(withId),
);

export const selectSystemWatchlistsForTimeframe = createSelector(
  selectWatchlists,
  selectSystems,
  selectSystemWatchlistTimeframe,
  selectMarginMethod,
  (lists, systems, timeframe, method) =>
    lists && systemWatchlistsFor(lists, systems, timeframe, method).map(withId),
);

/**
 * Null when no list is current or when it is an own one, which has no variants.
 */
export const selectCurrentSystemWatchlistVariants = createSelector(
  selectCurrentWatchlist,
  selectSystems,
  selectMarginMethod,
  (list, systems, method) =>
    list && !isUserWatchlistType(list.type) ? visibleVariants(systems, method, list) : null,
);

/**
 * Goes by membership in the own ids and not by the type of the list. Null, as opposed to false,
 * means that there is no current list or that the own ids aren't loaded.
 */
export const selectIsSystemWatchlistCurrent = createSelector(
  selectCurrentWatchlist,
  selectUsers,
  (list, users) => (list && users ? !users.has(idOf(list)) : null),
);

/** The current list, and its rows with what is known of their instruments. */
export const selectCurrentWatchlistRichRows = createSelector(
  selectCurrentWatchlist,
  selectInstruments,
  (list, instruments) =>
    list && {
      list,
      richRows: (list.instruments ?? []).map((row) => {
        // An instrument that isn't known yet leaves its texts empty and doesn't drop the row, so
        // the rich rows match the rows of the list in number and order.
        const instrument = instruments.get(row.instrument ?? '');
        return {
          symbol: row.instrument ?? '',
          feedId: row.feedId ?? 0,
          instrumentDescription: instrument?.description ?? '',
          marginCurrency: instrument?.currencyMargin ?? '',
          profitCurrency: instrument?.currencyProfit ?? '',
        };
      }),
    },
);
