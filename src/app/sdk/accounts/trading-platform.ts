/** The platforms on which a real account can be opened. */
export enum TradingPlatformCode {
  /** The broker's own. */
  OVX = 'ovx',
  MT5 = 'mt5',
}
