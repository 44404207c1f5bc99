/*
 * Builds small own and system watchlists for tests from a plain number and a name.
 */
import { fromHexString } from '@core/codec/instance-ids';
import { fill } from '@core/codec/record';
import {
  Watchlist,
  WatchlistDuration,
  WatchlistInstrument,
  WatchlistType,
  WatchlistVisibility,
} from '@sdk/instruments/watchlist';

/**
 * Pads the number to the 24 characters by which the state names its lists: 12 becomes 22 zeros and
 * then 12.
 */
export const hex = (id: number) => String(id).padStart(24, '0');

export const systemList = (
  id: number,
  name: string,
  visibility = WatchlistVisibility.All,
  duration = WatchlistDuration.None,
) =>
  fill(Watchlist, {
    id: fromHexString(hex(id)),
    name,
    nameLocalized: name,
    type: WatchlistType.WL_TYPE_SYSTEM,
    visibility,
    duration,
  });

/**
 * The rows all lie on feed 1, so a test for another feed has to name a different number. Without
 * symbols the list has an empty array of rows.
 */
export const ownList = (id: number, name: string, ...symbols: string[]) =>
  fill(Watchlist, {
    id: fromHexString(hex(id)),
    name,
    type: WatchlistType.WL_TYPE_USERS,
    instruments: symbols.map((instrument) => fill(WatchlistInstrument, { instrument, feedId: 1 })),
  });
