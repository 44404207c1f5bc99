/*
 * Answers the wallet requests of the personal area and takes deposits and withdrawals through
 * their states by the market's clock. A request creates a transaction through `begin`, and later
 * changes of state go through `move`, which also notifies the owner. `step` has to be called
 * repeatedly, for it cancels withdrawals whose code never came and lets the rest ripen, until
 * `finish` books the money. Requests and `step` work on the same lists, kept in memory for each
 * account book.
 */
import { PositionModel, type TransactionState, WalletAccountType } from '@core/rest/codes';
import { walletOperations, type AccountTypeInfo } from '@core/rest/wallet';
import { AccountType } from '@sdk/accounts/account';
import { transfer } from '../accounts/accounts';
import type { AccountBook } from '../accounts/account-book';
import { cents } from '../accounts/money';
import { openAccount } from '../accounts/opening';
import { instanceId } from '../ids';
import { serverTime, utcOf } from '../market/schedule';
import type { Person } from '../users/people';
import type { World } from '../world';
import { Problem, answer, textOf, type Push, type SignedCall } from './operations';
import type { SmsSteps } from './sms-steps';
import {
  STAGE,
  WAITING,
  bankDetails,
  bookedValue,
  pastTransactions,
  withdrawCommission,
  type Transaction,
} from './transactions';

/**
 * What a request supplies; `begin` adds the status and the time.
 */
type Begun = Omit<Transaction, 'status' | 'create_timestamp'>;

/** Deposits, withdrawals and the opening of accounts in the personal area. */
export class Cashier {
  /**
   * Filled by `transactionsOf` when an account is first asked about, so `step` passes over books
   * that nobody has touched.
   */
  private readonly transactions = new Map<AccountBook, Transaction[]>();

  constructor(
    private readonly world: World,
    private readonly push: Push,
    private readonly sms: SmsSteps,
  ) {}

  readonly operations = answer(walletOperations, {
    getWithdrawCommission: ({ query }) => ({
      commission: { value: withdrawCommission(Number(query.get('value') ?? 0)).toFixed(2) },
    }),
    getAccountTypeInfos: () => ({ infos: accountTypes }),
    createOvxAccount: (call) => this.openAccount(call),
    getTransactions: (call) => ({
      list: [...this.transactionsOf(this.bookOf(call))].sort(
        (a, b) => b.create_timestamp - a.create_timestamp,
      ),
    }),
    createDeposit: (call) => {
      const amount = { value: this.amountOf(call) };
      const id = this.newId(call.person);
      return this.begin(this.bookOf(call), {
        id,
        type: 'deposit',
        deposit: { account: call.path['account']!, amount, details: bankDetails(id) },
      });
    },
    createWithdraw: (call) => {
      // Both can throw, so they come before an earlier withdrawal is cancelled: a wrong account or
      // amount changes nothing.
      const [book, value] = [this.bookOf(call), this.amountOf(call)];
      // only the newest step waits for a code
      for (const earlier of this.transactionsOf(book)) {
        if (earlier.status === 'pending_factors') this.move(book, earlier, 'cancelled');
      }
      // An amount equal to what is available still passes.
      if (Number(value) > this.available(book))
        throw new Problem('The free margin is too low', { result: 'denied' });
      const withdraw = {
        account: call.path['account']!,
        amount: { value },
        commission: { value: withdrawCommission(Number(value)).toFixed(2) },
        bank: bankOf(call.body['bank']),
        client_name_bank: textOf(call.body, 'client_name_bank'),
        client_address: textOf(call.body, 'client_address'),
      };
      // The withdrawal is listed and pushed while it waits for its code, but it doesn't yet reduce
      // what is available.
      const transaction = this.begin(
        book,
        { id: this.newId(call.person), type: 'withdraw', withdraw },
        'pending_factors',
      );
      return this.sms.hold(call, transaction, () => {
        // By the time the code comes, `step` or a newer withdrawal may have cancelled this one.
        // Without the check it would be revived.
        if (transaction.status === 'pending_factors') this.move(book, transaction, 'not_performed');
      });
    },
    cancelTransaction: (call) => {
      const transaction = this.transactionsOf(this.bookOf(call)).find(({ id }) => id === call.path['id']);
      // An unknown id ends here too, since its status is undefined.
      if (transaction?.status !== 'not_performed') {
        throw new Problem('The transaction is under way', { result: 'denied' });
      }
      this.move(this.bookOf(call), transaction, 'cancelled');
      return {};
    },
  });

  /** Moves every transaction on that has waited long enough. */
  step(): void {
    const { time } = this.world.market;
    for (const [book, transactions] of this.transactions) {
      for (const transaction of transactions) {
        // The creation time is kept in server time and must be turned back before it is compared
        // with the market's. The result is negative while the wait lasts.
        const overdue = time - utcOf(transaction.create_timestamp) - WAITING;
        if (overdue < 0) continue;
        if (transaction.status === 'pending_factors') this.move(book, transaction, 'cancelled');
        // The status changes in place, so after a long leap of the clock one pass can go from
        // 'not_performed' through 'performing' to 'sold', with a notice for both. The order of
        // these lines makes that possible.
        if (transaction.status === 'not_performed') this.move(book, transaction, 'performing');
        if (transaction.status === 'performing' && overdue >= STAGE) this.finish(book, transaction);
      }
    }
  }

  private finish(book: AccountBook, transaction: Transaction): void {
    // The money is booked before the status is pushed, so whoever hears 'sold' can already read
    // the new balance. The new status also keeps the next `step` from booking it twice.
    transfer(book, bookedValue(transaction), this.world.market.time, 'Bank transfer');
    this.world.desk.positions.reportFigures(book);
    this.move(book, transaction, 'sold');
  }

  private move(book: AccountBook, transaction: Transaction, status: TransactionState): void {
    transaction.status = status;
    // The copy keeps the notice as it was, whatever happens to the transaction later.
    this.push(this.world.people.find(book.owner)!, 'TransactionResponseNotification', { ...transaction });
  }

  /** The free margin less the withdrawals under way. */
  private available(book: AccountBook): number {
    // A withdrawal that is 'sold' has already left the balance and would count double. Deposits
    // have no `withdraw` and add 0. With 1,000 free and 100 under way, 900 remain.
    const underWay = this.transactionsOf(book)
      .filter(({ status }) => status === 'not_performed' || status === 'performing')
      .reduce((sum, { withdraw }) => sum + Number(withdraw?.amount.value ?? 0), 0);
    return cents(this.world.desk.positions.figuresOf(book).freeMargin!.value - underWay);
  }

  private openAccount({ person, body }: SignedCall) {
    const type = textOf(body, 'account_type');
    // Any other type opens a Pro account, just as any model but netting means hedging.
    const isCash = type === WalletAccountType.OvxInvest;
    const isNetting = textOf(body, 'position_model') === PositionModel.Netting;
    const book = openAccount(this.world, person, {
      name: isCash ? 'Invest' : 'Pro',
      type: AccountType.AT_REAL_CFD,
      currency: textOf(body, 'currency') || 'USD',
      isNetting,
      isCash,
    });
    return {
      account_terminal_name: 'Orvexa',
      account_number: book.id,
      account_type_short_name: isCash ? 'Invest' : 'Pro',
      position_model: isNetting ? PositionModel.Netting : PositionModel.Hedging,
      account_currency: book.currency,
      leverage: Number(textOf(body, 'leverage')),
    };
  }

  private bookOf({ person, path }: SignedCall): AccountBook {
    const book = this.world.accounts.find(person, Number(path['account']));
    if (!book) throw new Problem('There is no such account', { result: 'account_not_found' });
    return book;
  }

  private transactionsOf(book: AccountBook): Transaction[] {
    // Past transactions are made up once and then kept. Callers get the stored array itself, which
    // `begin` relies on when it adds to it.
    const transactions =
      this.transactions.get(book) ?? pastTransactions(book, this.world.people.find(book.owner)!);
    this.transactions.set(book, transactions);
    return transactions;
  }

  private amountOf({ body }: SignedCall): string {
    const amount = Number(textOf(body, 'amount'));
    // Written as a negation so that NaN, from text that is no number, is refused as well; `amount
    // <= 0` would let it through.
    if (!(amount > 0)) throw new Problem('The amount is not right', { result: 'denied' });
    return amount.toFixed(2);
  }

  private newId({ login }: Person): string {
    return instanceId(
      'transaction',
      login,
      this.world.numbers.next(400, this.world.market.time),
    ).toHexString();
  }

  private begin(book: AccountBook, begun: Begun, status: TransactionState = 'not_performed'): Transaction {
    const transaction = { ...begun, status, create_timestamp: serverTime(this.world.market.time) };
    this.transactionsOf(book).push(transaction);
    // The status is set already; this call is there to push the first notice.
    this.move(book, transaction, status);
    return transaction;
  }
}

function bankOf(body: unknown) {
  // Whatever is not an object, null included, becomes an empty one, so that the fields below can
  // be read in any case.
  const bank = typeof body === 'object' && body !== null ? { ...body } : {};
  return {
    iban: textOf(bank, 'iban'),
    swift_bic: textOf(bank, 'swift_bic'),
    bank_address: textOf(bank, 'bank_address'),
    bank_name: textOf(bank, 'bank_name'),
  };
}

const accountTypes: AccountTypeInfo[] = [
  {
    account_type: 'ovx_pro',
    account_leverage: [10, 100, 50],
    account_position_model_options: ['netting', 'hedging'],
    account_currency: ['USD', 'EUR'],
  },
  {
    account_type: 'ovx_invest',
    account_leverage: [1],
    account_position_model_options: ['netting'],
    account_currency: ['USD'],
  },
];
