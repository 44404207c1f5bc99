export enum AccountKind {
  Margin = 'margin',
  Cash = 'cash',
  /** An investment savings account. */
  ISK = 'ISK',
}

/** As an opening form has it: the other way round than the `netting` of a listed account. */
export enum PositionAccountingModel {
  Netting = '0',
  Hedging = '1',
}

/** The values are also the names of the icons, and of the taps in analytics. */
export enum MoneyActionType {
  DEPOSIT = 'deposit',
  WITHDRAW = 'withdraw',
  TRANSFER = 'transfer',
  TRANSACTIONS = 'transactions',
}
