/*
 * Gives closed deals, wallet transactions and payments one row shape, so that they can be merged,
 * sorted and shown alike. A row extends a record of the deal's fields, and its getters look at the
 * class of the wrapped item to answer for the rest. Time, instrument, comment and profit are taken
 * out of the inherited fields because getters supply them for all three.
 */
import { createFromNumber, type Decimal } from '@core/codec/decimals';
import { record } from '@core/codec/record';
import { Deal } from '@sdk/trading/deal';
import { Payment } from '@sdk/trading/payment';
import { TransactionKind, TransactionOrigin, WalletTransaction } from '@sdk/wallet/wallet';
import { isCopiedDeal } from '../positions/deal-model';

// prettier-ignore
const { closeTime: _time, instrument: _title, comment: _comment, netProfit: _money, ...dealFields } = Deal.fields;

const transfers = [TransactionKind.TRN_INTERNAL_TRANSFER, TransactionKind.TRN_EXTERNAL_TRANSFER];
const corrections = [TransactionOrigin.DividendPayout, TransactionOrigin.SplitCompensation];

const isTransfer = ({ operation }: WalletTransaction) => transfers.some((kind) => kind === operation);
/**
 * A transfer of 0, or one without a value, counts as a deposit.
 */
const isDeposit = (transaction: WalletTransaction) =>
  isTransfer(transaction) && (transaction.value ?? 0) >= 0;

/** One row of the history. That of a closed deal also has the deal's fields; in the others they are empty. */
export class HistoryItem extends record(dealFields) {
  constructor(readonly item: Deal | WalletTransaction | Payment) {
    super(item instanceof Deal ? item.backingObject : {});
  }

  isTrade(): boolean {
    return this.item instanceof Deal;
  }

  isTransaction(): boolean {
    return this.item instanceof WalletTransaction;
  }

  /**
   * Looks at the row's own deal fields, which are empty unless the item is a deal.
   */
  get isTandix(): boolean {
    return isCopiedDeal(this);
  }

  /**
   * Without an id it is undefined, and merging then can't recognise the row when it comes again.
   */
  get trackId(): string | undefined {
    const { item } = this;
    return item instanceof Deal ? (item.id ?? undefined) : item.id?.toHexString();
  }

  /** In milliseconds. */
  get closeTime(): number | null {
    // Wallet transactions count in seconds: 60 becomes 60000, while null stays null.
    const { item } = this;
    if (item instanceof Deal) return item.closeTime;
    return item instanceof Payment ? item.time : item.time && item.time * 1000;
  }

  /** A symbol, or for a transaction the translation key of its kind. */
  get instrument(): string | null {
    // Corrections are looked for before transfers, so a dividend payout gets that key whatever its
    // operation.
    const { item } = this;
    if (!(item instanceof WalletTransaction)) return item.instrument;
    if (corrections.some((kind) => kind === item.kind)) return 'history.trade.cashcorrection';
    if (!isTransfer(item)) return null;
    return isDeposit(item) ? 'history.transaction.typeDeposit' : 'history.transaction.typeWithdraw';
  }

  /**
   * Whatever isn't an incoming transfer gets the other icon, deals and payments included.
   */
  get icon(): 'deposit' | 'withdraw' {
    return this.item instanceof WalletTransaction && isDeposit(this.item) ? 'deposit' : 'withdraw';
  }

  get comment(): string | null {
    return this.item instanceof Deal ? null : this.item.comment;
  }

  /** What it brought to the account. */
  get netProfit(): Decimal | null {
    const { item } = this;
    if (item instanceof Deal) return item.netProfit;
    return item instanceof Payment ? item.grossPayment : createFromNumber(item.value ?? 0);
  }
}
