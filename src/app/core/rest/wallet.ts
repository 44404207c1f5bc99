/*
 * Describes the wallet's operations as a table in the shape that `restApi` turns into methods.
 * Each entry gives the HTTP method and path, then the query and body parameters, then the type of
 * the answer's data. The interfaces type those bodies and answers at compile time only, so what
 * the server sends is not checked against them. Their snake_case names are the ones on the wire,
 * while the table's parameter names are in camelCase and are converted for the query.
 */
import type {
  AccountTypeFilter,
  PositionModel,
  TransactionState,
  TransactionType,
  WalletAccountType,
} from './codes';
import { body, data, open, query, requiredQuery, signed } from './operations';

/** Decimal text. */
interface Amount {
  /**
   * Answers wrap an amount in this object, but requests carry the bare text: `createDeposit` takes
   * `{ amount: '250' }`, and its answer has the amount under `deposit.amount.value`.
   */
  readonly value: string;
}
/**
 * Used in both directions, in the request for a withdrawal and in the transaction that comes back.
 * The details of a deposit have fields of their own, with `swift` in place of `swift_bic`.
 */
interface Bank {
  readonly iban: string;
  readonly swift_bic: string;
  readonly bank_address: string;
  readonly bank_name: string;
}

/** A deposit or a withdrawal on its way. */
export interface PersonalTransaction {
  readonly id: string;
  /**
   * Says which of the two optional parts below to expect. The compiler doesn't connect them, so
   * code has to test `deposit` or `withdraw` itself before reading it.
   */
  readonly type: TransactionType;
  readonly status: TransactionState;
  /**
   * A number, unlike the filters `creationTimeFrom` and `creationTimeTo`, which take a Date and
   * send only its UTC day.
   */
  readonly create_timestamp: number;
  /** There for the type "deposit". */
  readonly deposit?: {
    readonly account: string;
    readonly amount: Amount;
    /** Where the client has to send the money. */
    readonly details: {
      readonly beneficiary: string;
      readonly beneficiary_address: string;
      readonly bank_name: string;
      readonly bank_address: string;
      readonly swift: string;
      readonly iban: string;
      readonly details: string;
    };
  };
  /** There for the type "withdraw". The client receives the amount without the commission. */
  readonly withdraw?: {
    readonly account: string;
    readonly amount: Amount;
    readonly commission: Amount;
    readonly bank: Bank;
    readonly client_name_bank: string;
    readonly client_address: string;
    readonly comment_for_client?: string;
  };
}

/**
 * Sent as it stands: `send` converts the names of query parameters but not those inside a body, so
 * a property renamed here is renamed for the server too.
 */
interface Withdrawal {
  readonly amount: string;
  readonly client_address: string;
  readonly client_name_bank: string;
  readonly bank: Bank;
  /**
   * Left undefined, it is absent from the JSON.
   */
  readonly bank_correspondent?: Bank;
}

/** What an account of one type can be opened with. */
export interface AccountTypeInfo {
  readonly account_type: string;
  /**
   * The lists hold what may be chosen; a NewAccount carries a single value for each.
   */
  readonly account_leverage: readonly number[];
  readonly account_position_model_options: readonly PositionModel[];
  readonly account_currency: readonly string[];
}

/**
 * The names differ from those in AccountTypeInfo: a value from `account_leverage` goes into
 * `leverage`, one from `account_currency` into `currency`, and one from
 * `account_position_model_options` into `position_model`. The type is plain text there and a
 * WalletAccountType here.
 */
interface NewAccount {
  readonly account_type: WalletAccountType;
  readonly position_model: PositionModel;
  readonly currency: string;
  readonly leverage: number;
}
export interface OpenedAccount {
  readonly account_terminal_name: string;
  /**
   * May come as text or as a number, so bring it to one form before comparing with `===`: 7 and
   * "7" would differ.
   */
  readonly account_number: string | number;
  readonly account_type_short_name: string;
  readonly position_model: PositionModel;
  readonly account_currency: string;
  readonly leverage: number;
}

/**
 * A key is the method's name and appears in the error for a missing parameter. A `{name}` in the
 * path becomes a required parameter without being listed again: `cancelTransaction` needs
 * `account` and `id`. `signed` operations carry the bearer token, and the `open` one goes without.
 * Renaming a query parameter changes the request, since `sortBy` is sent as `sort_by`; renaming a
 * body parameter changes only the callers. The `list` of `getTransactions` can be null, which
 * callers have to handle apart from an empty array.
 */
export const walletOperations = {
  cancelTransaction: signed('DELETE /v1/wallet/{account}/transaction/{id}'),
  changeMt5Password: signed('POST /v1/wallet/mt5/password/change', {
    changeMt5PasswordRequestBody: body<object>(),
  }),
  createDeposit: signed(
    'POST /v1/wallet/{account}/deposit',
    { createDepositRequestBody: body<{ amount: string }>() },
    data<PersonalTransaction>(),
  ),
  createDepositAdmin: signed('POST /v1/wallet-admin/wallet/{account}/deposit', {
    createDepositAdminRequestBody: body<object>(),
  }),
  createMt5Wallet: signed('POST /v1/wallet/mt5/create', { createMt5WalletRequestBody: body<object>() }),
  createOvxAccount: signed(
    'POST /v1/wallet/account',
    { createOvxAccountRequestBody: body<NewAccount>() },
    data<OpenedAccount>(),
  ),
  createWithdraw: signed(
    'POST /v1/wallet/{account}/withdraw',
    { createWithdrawClientRequestBody: body<Withdrawal>() },
    data<PersonalTransaction>(),
  ),
  createWithdrawAdmin: signed('POST /v1/wallet-admin/wallet/{account}/withdraw', {
    createWithdrawAdminRequestBody: body<object>(),
  }),
  editDepositTransactionAdmin: signed('PUT /v1/wallet-admin/transaction/{id}/deposit', {
    editDepositTransactionRequestBody: body<object>(),
  }),
  editWithdrawTransactionAdmin: signed('PUT /v1/wallet-admin/transaction/{id}/withdraw', {
    editWithdrawTransactionRequestBody: body<object>(),
  }),
  getAccountTypeInfos: signed(
    'GET /v1/wallet/account_type_infos',
    { filter: query<AccountTypeFilter>() },
    data<{ infos: AccountTypeInfo[] }>(),
  ),
  getMt5AccountTypeInfos: signed('GET /v1/wallet/mt5/account_type_infos', { filter: query<string>() }),
  getPersonAccounts: signed('GET /v1/wallet/accounts'),
  getTransaction: signed('GET /v1/wallet/{account}/transaction/{id}'),
  getTransactionAdmin: signed('GET /v1/wallet-admin/transaction/{id}'),
  getTransactions: signed(
    'GET /v1/wallet/{account}/transaction',
    {
      type: query<TransactionType>(),
      status: query<TransactionState>(),
      creationTimeFrom: query<Date>(),
      creationTimeTo: query<Date>(),
      skip: query<number>(),
      limit: query<number>(),
      sortBy: query<string>(),
    },
    data<{ list: PersonalTransaction[] | null }>(),
  ),
  getTransactionsAdmin: signed('GET /v1/wallet-admin/transaction', {
    id: query<string>(),
    clientId: query<string>(),
    type: query<TransactionType>(),
    status: query<TransactionState>(),
    creationTimeFrom: query<Date>(),
    creationTimeTo: query<Date>(),
    updateTimeFrom: query<Date>(),
    updateTimeTo: query<Date>(),
    account: query<string>(),
    amountMin: query<number>(),
    amountMax: query<number>(),
    clientName: query<string>(),
    employeeName: query<string>(),
    chargeback: query<boolean>(),
    skip: query<number>(),
    limit: query<number>(),
    sortBy: query<string>(),
  }),
  getWallet: signed('GET /v1/wallet-admin/wallet/{account}'),
  getWithdrawCommission: open(
    'GET /v1/wallet/commission',
    { value: requiredQuery<string>() },
    data<{ commission: Amount }>(),
  ),
  testMt5: signed('GET /v1/wallet/mt5/test'),
};
