/*
 * Turns a deposit or withdrawal into texts that are ready to show. contentOf builds labelled rows,
 * for the detail in two sections and for the question before a cancellation in a shorter list;
 * amountToReceive supplies the last figure of a withdrawal. Nothing here keeps state: the
 * currency, the balance and the translation come from the caller.
 */
import type { TransactionState } from '@core/rest/codes';
import type { PersonalTransaction } from '@core/rest/wallet';

/**
 * Several states share one text. The Record type makes the compiler ask for an entry as soon as a
 * state is added.
 */
export const statusTexts: Record<TransactionState, string> = {
  not_performed: 'created',
  pending_factors: 'created',
  performing: 'progress',
  information_requested: 'progress',
  // that a failed one reads so too is meant
  error: 'progress',
  sold: 'approved',
  cancelled: 'cancelled',
};

/** The account and the amount, whichever way the money goes. */
export const sideOf = ({ type, deposit, withdraw }: PersonalTransaction) =>
  type === 'deposit' ? deposit : withdraw;

/** With the digits of the amount; a half goes away from zero. */
export function amountToReceive(amount: string, fee: string): string {
  // Counts the digits after the point: 2 for '2.55', 0 for '100'.
  const digitsOf = (text: string) => text.split('.')[1]?.length ?? 0;
  const digits = digitsOf(amount);
  const finest = Math.max(digits, digitsOf(fee));
  // Whole units of the finer scale remove the error of the binary subtraction: 100.1 less 2.55 is
  // about 97.55, which times 100 rounds to 9755.
  const units = Math.round((Number(amount) - Number(fee)) * 10 ** finest);
  // Math.round takes a half upwards, so -2.5 would become -2; rounding the absolute value and
  // putting the sign back gives -3. With 9755 and one digit in the amount, 975.5 becomes 976, and
  // the next line makes '97.6' of it.
  const rounded = Math.sign(units) * Math.round(Math.abs(units) / 10 ** (finest - digits));
  return (rounded / 10 ** digits).toFixed(digits);
}

export interface Row {
  label: string;
  value: string;
  /**
   * Stands beside the value; here it is the balance in the account row of a withdrawal.
   */
  addValue?: string;
}

export interface Content {
  section0: Row[];
  section1: Row[];
  confirmationContent: Row[];
}

/** What the detail and its confirmation say. `balance` is ready to show. */
export function contentOf(
  { type, deposit, withdraw }: PersonalTransaction,
  { currency, balance }: { currency: string; balance: string },
  translate: (key: string) => string,
): Content | undefined {
  const text = (key: string) => translate(`lk2.transactions.${key}`);
  const row = (key: string, value: string): Row => ({ label: `${text(key)}:`, value });
  const money = (figure: string) => `${figure} ${currency}`;

  // The amount comes last in section0 because the detail screen prints the last row of its card in
  // bold.
  if (type === 'deposit' && deposit) {
    const { account, details } = deposit;
    const method = row('common.method', text('bank.transfer'));
    const amount = row('common.amount', money(deposit.amount.value));
    return {
      section0: [method, row('common.account', money(account)), row('common.duration', '1-5 days'), amount],
      section1: [
        row('bank.beneficiary', details.beneficiary),
        row('bank.beneficiaryaddress', details.beneficiary_address),
        row('bank.name', details.bank_name),
        row('bank.address', details.bank_address),
        row('bank.swift', details.swift),
        row('bank.iban', details.iban),
        row('bank.details', details.details),
      ],
      confirmationContent: [method, row('common.account', money(`#${account}`)), amount],
    };
  }
  // Without this part there is nothing to show, and the caller gets undefined instead of empty
  // rows.
  if (!withdraw) return undefined;
  const { account, amount, commission, bank } = withdraw;
  const method = row('withdraw.method', text('bank.transfer'));
  const total = row('withdraw.total', money(amount.value));
  return {
    section0: [
      { ...row('withdraw.account', `#${account}`), addValue: money(balance) },
      method,
      row('bank.iban', bank.iban),
      row('bank.code', bank.swift_bic),
      row('bank.beneficiary', withdraw.client_name_bank),
      row('bank.beneficiaryaddress', withdraw.client_address),
      row('bank.processing', text('bank.processingtime')),
    ],
    section1: [
      total,
      row('withdraw.fee', money(commission.value)),
      row('withdraw.toreceive', money(amountToReceive(amount.value, commission.value))),
    ],
    confirmationContent: [method, row('withdraw.account', money(`#${account}`)), total],
  };
}
