/** When a waiting order ends. The server hears only of the moment. */
export enum OrderExpiration {
  GTC = '_gtc',
  DAY = '_eod',
  WEEK = '_eow',
  MONTH = '_eom',
  CUSTOM = '_cst',
}

export enum OrderChartState {
  MAXIMIZED = 'maximized',
  MINIMIZED = 'minimized',
}

/** Which figure of a take profit or stop loss stays while the other follows the market. */
export enum TpSlLockKind {
  VALUE = 'price',
  PIPS = 'pips',
  CURRENCY = 'cur',
}

export enum OrderResultState {
  IN_PROGRESS = 'in-progress',
  FILLED = 'filled',
  ACTIVE = 'active',
  REJECTED = 'rejected',
  IN_EXECUTION = 'in-execution',
}
