import type { TransactionState } from '@core/rest/codes';
import type { PersonalTransaction } from '@core/rest/wallet';
import { DAY, MINUTE, SECOND, serverTime } from '../market/schedule';
import type { AccountBook } from '../accounts/account-book';
import { instanceId } from '../ids';
import type { Person } from '../users/people';

/** A deposit or withdrawal on its way through the back office. */
export interface Transaction extends PersonalTransaction {
  status: TransactionState;
}

/** How long a new transaction can be cancelled, or waits for its code. */
export const WAITING = 2 * MINUTE;
/** How long it is performed after that. */
export const STAGE = 10 * SECOND;

/** What a finished transaction brings to the account. */
export const bookedValue = ({ deposit, withdraw }: Transaction) =>
  Number(deposit?.amount.value ?? 0) - Number(withdraw?.amount.value ?? 0);

/** At least so much, and half a percent of larger amounts. */
export const withdrawCommission = (amount: number) => Math.max(2.5, Math.round(amount / 2) / 100);

/** Where a deposit by bank transfer goes. */
export const bankDetails = (id: string) => ({
  beneficiary: 'Orvexa Belize Ltd',
  beneficiary_address: 'Suite 4, 12 Marine Parade, Fort George, Belize City, Belize',
  bank_name: 'First Harbour Bank',
  bank_address: '3 Quay Street, Luxembourg',
  swift: 'FHBKLULL',
  iban: 'LU28 0019 4006 4475 0000',
  details: `Deposit ${id}`,
});

/** Where the client had earlier withdrawals sent. */
const clientBank = ({ firstName, lastName }: Person['user']) => ({
  bank: {
    iban: 'DE02120300000000202051',
    swift_bic: 'BYLADEM1001',
    bank_address: '8 Taubenstrasse, Berlin, Germany',
    bank_name: '-',
  },
  client_name_bank: `${firstName} ${lastName}`,
  client_address: '27 Lindenallee, Berlin, Germany',
});

/** What has never reached the books of the client who moves money: value and state. */
const unbooked: readonly (readonly [number, TransactionState])[] = [
  [750, 'cancelled'],
  [1200, 'error'],
  [-300, 'cancelled'],
  [-450, 'error'],
  [-2000, 'information_requested'],
];
const QUESTION =
  'Please send us a statement of your bank that shows your name and this IBAN, no older than three months.';

/** The transfers that an account has seen, as the personal area tells them. */
export function pastTransactions(book: AccountBook, { user, email }: Person): Transaction[] {
  const account = String(book.id);
  const past = (id: string, value: number, time: number, status: TransactionState): Transaction => {
    const amount = { value: Math.abs(value).toFixed(2) };
    const begun = { id, status, create_timestamp: serverTime(time) };
    if (value >= 0)
      return { ...begun, type: 'deposit', deposit: { account, amount, details: bankDetails(id) } };
    const commission = { value: withdrawCommission(-value).toFixed(2) };
    const comment = status === 'information_requested' && { comment_for_client: QUESTION };
    return {
      ...begun,
      type: 'withdraw',
      withdraw: { account, amount, commission, ...clientBank(user), ...comment },
    };
  };
  const booked = book.transactions.map(({ id, value, timeMsUtc }) =>
    past(id!.toHexString(), value!, timeMsUtc!, 'sold'),
  );
  const first = book.transactions.find(({ comment }) => comment === 'Bank transfer');
  // an account that was opened meanwhile has no past
  if (email !== 'funds@orvexa.test' || !first) return booked;
  return booked.concat(
    unbooked.map(([value, status], index) =>
      past(
        instanceId('unbooked', book.id, index).toHexString(),
        value,
        first.timeMsUtc! + (index + 1) * DAY,
        status,
      ),
    ),
  );
}
