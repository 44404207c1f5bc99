import type { TransactionState } from '@core/rest/codes';
import type { PersonalTransaction } from '@core/rest/wallet';
import { seeded } from '../market/random';
import { SECOND } from '../market/schedule';
import type { AccountBook } from '../accounts/account-book';
import type { Person } from '../users/people';

/** A deposit or withdrawal on its way through the back office. */
export interface Transaction extends PersonalTransaction {
  status: TransactionState;
}

/** How long a transaction stays in each state. */
export const STAGE = 10 * SECOND;

/** What a finished transaction brings to the account. */
export const bookedValue = ({ deposit, withdraw }: Transaction) =>
  Number(deposit?.amount.value ?? 0) - Number(withdraw?.amount.value ?? 0);

/** At least so much, and half a percent of larger amounts. */
export const withdrawCommission = (amount: number) => Math.max(2.5, Math.round(amount / 2) / 100);

/** Where a deposit by bank transfer goes. */
export const bankDetails = (id: string) => ({
  beneficiary: 'Orvexa Belize Ltd',
  beneficiary_address: '12 Marine Parade, Belize City, Belize',
  bank_name: 'First Harbour Bank',
  bank_address: '3 Quay Street, Luxembourg',
  swift: 'FHBKLULL',
  iban: 'LU28 0019 4006 4475 0000',
  details: `Deposit ${id}`,
});

/** Where the client had earlier withdrawals sent. */
const clientBank = ({ firstName, lastName }: Person['user']) => ({
  bank: {
    iban: 'DE02 1203 0000 0000 2020 51',
    swift_bic: 'BYLADEM1001',
    bank_address: '8 Taubenstrasse, Berlin, Germany',
    bank_name: '-',
  },
  client_name_bank: `${firstName} ${lastName}`,
  client_address: '27 Lindenallee, Berlin, Germany',
});

/** The transfers that an account has seen, as the personal area tells them. */
export function pastTransactions(book: AccountBook, { user }: Person): Transaction[] {
  return book.transactions.map((transfer) => {
    const amount = { value: Math.abs(transfer.value!).toFixed(2) };
    const id = transfer.id!.toHexString();
    const account = String(book.id);
    return {
      id,
      type: transfer.value! < 0 ? 'withdraw' : 'deposit',
      status: seeded(id)() < 0.1 ? 'cancelled' : 'sold',
      create_timestamp: transfer.timeMsUtc!,
      ...(transfer.value! < 0
        ? { withdraw: { account, amount, commission: { value: '2.5' }, ...clientBank(user) } }
        : { deposit: { account, amount, details: bankDetails(id) } }),
    };
  });
}
