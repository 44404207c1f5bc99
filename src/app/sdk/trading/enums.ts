/** What a notification did to the thing that it carries. */
export enum UpdateType {
  UPD_EMPTY = 0,
  UPD_CREATE = 1,
  UPD_UPDATE = 2,
  UPD_DELETE = 3,
}

/** AMM_CASH marks a cash account; the others are kinds of margin account. */
export enum MarginMethod {
  AMM_SUM = 0,
  AMM_MAX = 1,
  AMM_DIFF = 2,
  AMM_CASH = 3,
}

export type Direction = 'buy' | 'sell';
/** The side that closes what this one has opened. */
export const oppositeOf = (direction: Direction | null): Direction => (direction === 'buy' ? 'sell' : 'buy');

export type OrderType = 'market' | 'limit' | 'stop';
/** The first two are working orders, the others are final. */
export type OrderStatus = 'active' | 'in execution' | 'filled' | 'canceled' | 'rejected';
/** "open" and "closing" are live deals; "closed" reports a closing, and the history asks for "trade". */
export type DealStatus = 'open' | 'closing' | 'closed' | 'trade';

export enum CopyTradeSubscriptionStatus {
  Paused = 0,
  Active = 1,
  Unset = 2,
}
export { CopyTradeSubscriptionStatus as CopyTradeStatus };

export enum CopyTradeOfferStatus {
  /** A change of conditions that waits to take effect. */
  Planned = 0,
  Active = 1,
  Done = 2,
  Canceled = 3,
}

export enum CopyTradeCommissionScheme {
  PerformanceFee = 1,
  NoCommission = 3,
  SubscriptionFee = 4,
}
export { CopyTradeCommissionScheme as CopyTradeOfferScheme };

export enum CopyTradeCommissionType {
  Fixed = 0,
  Percent = 1,
}
