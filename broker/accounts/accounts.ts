/*
 * Keeps the broker's trading accounts in memory and books the money that enters or leaves them.
 * `Accounts` opens a book under a number and hands it out only to a request of its owner. A new
 * book starts with a balance of 0; `transfer` changes the balance and records the transaction in
 * the same step, and a demo account gets its first money that way too.
 */
import { fill } from '@core/codec/record';
import { Account, AccountType } from '@sdk/accounts/account';
import { MarginMethod } from '@sdk/trading/enums';
import { TransactionKind, TransactionOrigin, WalletTransaction } from '@sdk/wallet/wallet';
import { instanceId } from '../ids';
import { SECOND, serverTime } from '../market/schedule';
import { found } from '../server/answers';
import type { Client } from '../server/client';
import type { Person } from '../users/people';
import { AccountBook } from './account-book';
import { cents } from './money';

export interface Opening {
  name: string;
  type: AccountType;
  currency?: string;
  isNetting?: boolean;
  isCash?: boolean;
  swapFree?: boolean;
  status?: number;
  isHidden?: boolean;
  /** Whether it may copy and be copied; a real account may, unless told otherwise. */
  hasSignals?: boolean;
}

/** All trading accounts, by number. */
export class Accounts {
  readonly books = new Map<number, AccountBook>();
  /** How long the figures of a new account take, in milliseconds. */
  figuresAfter = 0;
  private nextNumber = 70_001;

  /**
   * In the order in which the accounts were opened, as a map keeps the order of insertion.
   */
  of({ login }: Person): AccountBook[] {
    return [...this.books.values()].filter((book) => book.owner === login);
  }

  /** An account by its number, if it belongs to this client. */
  find(person: Person | null, id: number | null): AccountBook | undefined {
    // A missing number is looked up as 0, while the counter starts at 70001. An account of
    // somebody else gives the same `undefined` as one that doesn't exist.
    const book = this.books.get(id ?? 0);
    return person && book?.owner === person.login ? book : undefined;
  }

  /** The account that a request is about; the request fails if it isn't the client's. */
  readonly bookOf = ({ person }: Client, id: number | null): AccountBook => found(this.find(person, id));

  /**
   * The counter moves on only when no `id` is passed. A number that is passed and already taken
   * replaces the book under it.
   */
  open(
    person: Pick<Person, 'login' | 'user'>,
    opening: Opening,
    time: number,
    id = this.nextNumber++,
  ): AccountBook {
    // Only a missing setting falls back to the type: an explicit `false` keeps a real account out
    // of copying.
    const hasSignals = opening.hasSignals ?? opening.type === AccountType.AT_REAL_CFD;
    const account = fill(Account, {
      id,
      ownerId: person.user.id,
      walletId: instanceId('wallet', id),
      login: person.login,
      name: opening.name,
      type: opening.type,
      status: opening.status ?? 1,
      currency: opening.currency ?? 'USD',
      currencyDigits: 2,
      nettingMode: opening.isNetting ?? false,
      marginMethod: opening.isCash ? MarginMethod.AMM_CASH : MarginMethod.AMM_SUM,
      hidden: opening.isHidden ?? false,
      fullSwapFree: opening.swapFree ?? false,
      timeCreated: serverTime(time),
      timeCreatedUtc: time,
      tags: [],
      canProvideCopyTradeSignal: hasSignals,
      canReceiveCopyTradeSignal: hasSignals,
    });
    const book = new AccountBook(person.login, account);
    this.books.set(id, book);
    return book;
  }
}

export const DEMO_DEPOSIT = 10_000;
export const fundDemo = (book: AccountBook, time: number) =>
  transfer(book, DEMO_DEPOSIT, time, 'Demo deposit');

/** Books money that comes from or goes to the outside. */
export function transfer(
  book: AccountBook,
  value: number,
  time: number,
  comment: string,
  kind = TransactionOrigin.Default,
): WalletTransaction {
  // The id is made from the number of transactions so far, 0 for the first, so it has to be taken
  // before the new one is added. `time` is server time in whole seconds, `timeMsUtc` the moment as
  // it was passed in.
  const transaction = fill(WalletTransaction, {
    id: instanceId('transfer', book.id, book.transactions.length),
    status: 'done',
    value,
    comment,
    operation:
      kind === TransactionOrigin.Default
        ? TransactionKind.TRN_EXTERNAL_TRANSFER
        : TransactionKind.TRN_INTERNAL_TRANSFER,
    kind,
    time: Math.floor(serverTime(time) / SECOND),
    timeMsUtc: time,
    accountId: book.id,
    sourceCurrency: book.currency,
    destCurrency: book.currency,
  });
  // The sign of `value` decides the direction: a negative one lowers the balance.
  book.balance = cents(book.balance + value);
  // Put at the front, because the book keeps what is past newest first.
  book.transactions.unshift(transaction);
  return transaction;
}
