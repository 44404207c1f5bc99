import {
  Watchlist,
  WatchlistDuration,
  type WatchlistInstrument,
  WatchlistType,
  WatchlistVisibility,
} from '@sdk/instruments/watchlist';
import { systemWatchlistBaseName } from '@sdk/instruments/watchlist-names';

/** By id, as 24 hexadecimal characters. */
export type WatchlistMap = ReadonlyMap<string, Watchlist>;

/** By which the client's own lists are sorted; a negative value is the same field descending. */
export enum UserWatchlistSort {
  DEFAULT = 0,
  SYMBOL = 1,
  PRICE = 2,
  CHANGE = 3,
  VOLUME = 4,
}

export interface SystemWatchlistVariant {
  wlid: string;
  tf: WatchlistDuration;
  accountVisibility: WatchlistVisibility;
}

/** The variants of the system lists, by the name that they share. */
export type SystemWatchlists = ReadonlyMap<string, readonly SystemWatchlistVariant[]>;

export const idOf = (list: Watchlist | null | undefined): string => list?.id?.toHexStringOrNull() ?? '';
export const baseNameOf = (list: Watchlist): string => systemWatchlistBaseName(list.name ?? '');

export const isUserWatchlistType = (type: WatchlistType | null): boolean =>
  type === WatchlistType.WL_TYPE_USERS || type === WatchlistType.WL_TYPE_USER_DEFAULT;

export function variantsByName(lists: readonly Watchlist[]): SystemWatchlists {
  const systems = new Map<string, SystemWatchlistVariant[]>();
  for (const list of lists) {
    const name = baseNameOf(list);
    const variant = {
      wlid: idOf(list),
      tf: list.duration ?? WatchlistDuration.None,
      accountVisibility: list.visibility ?? WatchlistVisibility.All,
    };
    systems.set(name, [...(systems.get(name) ?? []), variant]);
  }
  return systems;
}

/** A list in the state is never changed in place. */
export const changedList = (
  list: Watchlist,
  change: { name: string } | { instruments: readonly WatchlistInstrument[] },
): Watchlist => Object.assign(new Watchlist({ ...list.backingObject }), change);
