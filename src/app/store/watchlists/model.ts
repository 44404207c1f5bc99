import type { Account } from '@sdk/accounts/account';
import {
  type Watchlist,
  WatchlistDuration,
  WatchlistType,
  WatchlistVisibility,
} from '@sdk/instruments/watchlist';
import { MarginMethod } from '@sdk/trading/enums';
import { changedSince } from '../maps';
import { baseNameOf, idOf, isUserWatchlistType, type SystemWatchlists, type WatchlistMap } from './lists';
import type { WatchlistState } from './reducer';

/** A guest has none. */
type Method = Account['marginMethod'] | undefined;

/** What a client sees who has never chosen a list. */
const DEFAULT_LIST = { name: 'US Top Gainers', duration: WatchlistDuration.Day };

export const watchlistDisplayName = (list: Watchlist): string =>
  (list.type === WatchlistType.WL_TYPE_USERS ? list.name : list.nameLocalized) ?? '';

interface LoadedLists {
  readonly userLists: readonly Watchlist[];
  readonly systemLists: readonly Watchlist[];
}

/** The loaded lists as they are now: what was changed since they were asked for is newer than the answer. */
export function withLaterChanges(
  { userLists, systemLists }: LoadedLists,
  before: WatchlistMap | null,
  now: WatchlistMap,
): LoadedLists {
  const isGone = (list: Watchlist) => !!before?.has(idOf(list)) && !now.has(idOf(list));
  const changed = changedSince(before ?? new Map<string, Watchlist>(), now);
  const newest = (lists: readonly Watchlist[]) =>
    lists.filter((list) => !isGone(list)).map((list) => changed.get(idOf(list)) ?? list);
  const loaded = new Set(userLists.map(idOf));
  const created = [...changed.values()].filter(
    (list) => isUserWatchlistType(list.type) && !loaded.has(idOf(list)),
  );
  return { userLists: [...newest(userLists), ...created], systemLists: newest(systemLists) };
}

/** The kinds of list that an account may see. */
export const visibilitiesFor = (method: Method): WatchlistVisibility[] => [
  method === MarginMethod.AMM_CASH ? WatchlistVisibility.Cash : WatchlistVisibility.Margin,
  WatchlistVisibility.All,
];

export const isWatchlistVisibleForMarginMethod = (method: Method, visibility: WatchlistVisibility | null) =>
  visibilitiesFor(method).includes(visibility ?? WatchlistVisibility.All);

const visibleLists = (lists: WatchlistMap, method: Method) =>
  [...lists.values()].filter(({ visibility }) => isWatchlistVisibleForMarginMethod(method, visibility));

export const sameNameVisibleVariant = (
  lists: WatchlistMap,
  method: Method,
  reference: Pick<Watchlist, 'name' | 'duration'>,
): Watchlist | undefined =>
  visibleLists(lists, method).find(
    ({ name, duration }) => name === reference.name && duration === reference.duration,
  );

const forAccount = (lists: WatchlistMap, method: Method, list: Watchlist) =>
  isWatchlistVisibleForMarginMethod(method, list.visibility)
    ? list
    : sameNameVisibleVariant(lists, method, list);

/** The list shown before, else the stored one, else the default: each as the account may see it. */
export function effectiveWatchlist(
  state: Pick<WatchlistState, 'watchlists' | 'currentWatchlist' | 'wlIdHexFromStorage'>,
  method: Method,
): Watchlist | undefined {
  const { watchlists: lists, currentWatchlist, wlIdHexFromStorage } = state;
  if (!lists) return undefined;
  const known = lists.get(idOf(currentWatchlist)) ?? lists.get(wlIdHexFromStorage ?? '');
  return known ? forAccount(lists, method, known) : sameNameVisibleVariant(lists, method, DEFAULT_LIST);
}

/** The current list, or the nearest one to it that the account may see. */
export const visibleWatchlist = (lists: WatchlistMap, method: Method, current: Watchlist) =>
  forAccount(lists, method, current) ??
  sameNameVisibleVariant(lists, method, DEFAULT_LIST) ??
  visibleLists(lists, method)[0];

/** A push message may name a list that is gone. */
export function pushedWatchlist(lists: WatchlistMap, id: string): Watchlist | undefined {
  const all = [...lists.values()];
  return lists.get(id) ?? all.find(({ name }) => name === DEFAULT_LIST.name) ?? all[0];
}

export const visibleVariants = (systems: SystemWatchlists | null, method: Method, list: Watchlist) =>
  (systems?.get(baseNameOf(list)) ?? []).filter(({ accountVisibility }) =>
    isWatchlistVisibleForMarginMethod(method, accountVisibility),
  );

/** Of the lists that differ only by their timeframe, one stands for all. */
export const systemWatchlistsFor = (
  lists: WatchlistMap,
  systems: SystemWatchlists | null,
  timeframe: WatchlistDuration,
  method: Method,
): Watchlist[] =>
  visibleLists(lists, method).filter(
    (list) =>
      !isUserWatchlistType(list.type) &&
      (!list.duration || list.duration === timeframe || visibleVariants(systems, method, list).length <= 1),
  );
