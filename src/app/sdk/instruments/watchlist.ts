import { bool, child, code, double, id, ids, list, text, uint, uints } from '@core/codec/fields';
import { record } from '@core/codec/record';
import type { UpdateType } from '../trading/enums';

export enum WatchlistType {
  WL_TYPE_SYSTEM = 0,
  WL_TYPE_GENERAL = 1,
  WL_TYPE_USERS = 2,
  /** The client's own too, but named by the server. */
  WL_TYPE_USER_DEFAULT = 3,
  WL_TYPE_OPINION_LEADERS = 4,
  WL_TYPE_MANAGED_WL = 5,
  WL_TYPE_BY_SECTOR = 6,
}

export enum WatchlistVisibility {
  All = 0,
  /** For every account that is no cash account, and for guests. */
  Margin = 1,
  Cash = 2,
}

export enum WatchlistDuration {
  None = 0,
  Day = 1,
  Min5 = 2,
  Min30 = 3,
  H2 = 4,
}

export class Watchlist extends record({
  id: id(1),
  namespaceId: id(2),
  /** Shown for the lists that a client made; all others are shown by `nameLocalized`. */
  name: text(3),
  instruments: list(4, () => WatchlistInstrument),
  /** The groups in which a system list is shown, and the list itself, joined by "/". */
  path: text(5),
  type: code<WatchlistType>(6),
  visible: bool(7),
  userId: id(8),
  timestamp: uint(9),
  visibility: code<WatchlistVisibility>(10),
  duration: code<WatchlistDuration>(11),
  sector: code(12),
  region: text(14),
  order: uint(15),
  nameLocalized: text(16),
  descriptionLocalized: text(17),
  updateType: uint<UpdateType>(63),
}) {}

/** A row: an instrument on a feed. */
export class WatchlistInstrument extends record({
  instrument: text(1),
  feedId: uint(2),
  string: text(3),
  previousPrice: uint(4),
  volume: double(5),
  timestamp: uint(6),
}) {}

export class WatchlistFilter extends record({
  id: id(1),
  namespaceId: id(2),
  type: code<WatchlistType>(6),
  visible: bool(7),
  userId: id(8),
  types: uints(9),
  instruments: list(10, () => WatchlistFilterItem),
  duration: code<WatchlistDuration>(11),
  /** Values of `WatchlistVisibility`. */
  visibilities: uints(12),
  sector: code(13),
}) {}

export class WatchlistFilterItem extends record({ instruments: child(1, () => WatchlistInstrument) }) {}
export class WatchlistSubscribeRequest extends record({ watchlists: ids(1) }) {}
export class WatchlistInfoRequest extends record({ id: id(1), userId: id(2), language: text(3) }) {}
export class WatchlistInfo extends record({ id: id(1), nameLocalized: text(2) }) {}
