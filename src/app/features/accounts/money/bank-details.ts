/*
 * Describes the bank form as data and turns its answers into the body of a withdrawal request. The
 * two field lists give the names, labels and validators, the types are derived from those names,
 * and withdrawalOf() maps them to the server's keys. Renaming a field thus changes the types and
 * must be followed in the mapping.
 */
import { Validators, type ValidatorFn } from '@angular/forms';
import { bankFieldValidators } from '@ui/forms/bank-field-validators';

const {
  iban,
  swift,
  fullname,
  beneficiaryAddress,
  lettersNumbersAndPunctuation: plain,
} = bankFieldValidators;

/**
 * The type parameter keeps each name as a literal, which MainField and CorrespondentField need to
 * be unions and not plain strings. The default bounds of 0 and Infinity put no limit on the
 * length. Upper case is decided by identity with the swift validator, so a wrapped copy of it
 * would lose the flag.
 */
const field = <Name extends string>(
  name: Name,
  label: string,
  rule: ValidatorFn,
  least = 0,
  most = Infinity,
) => ({
  name,
  label: `lk2.transactions.bank.${label}`,
  isUpperCase: rule === swift,
  validators: [Validators.required, Validators.minLength(least), Validators.maxLength(most), rule],
});

export const mainFields = [
  field('iban', 'iban', iban),
  field('swift', 'code', swift, 8, 11),
  field('bankAddress', 'address', plain, 5, 70),
  field('benefName', 'beneficiaryfull', fullname, 3, 70),
  field('benefAddress', 'beneficiaryaddress', beneficiaryAddress, 5, 70),
];
export const correspondentFields = [
  field('correspondentBankName', 'fullname', plain, 3, 70),
  field('correspondentIban', 'iban', iban),
  field('correspondentSwift', 'code', swift, 8, 11),
  field('correspondentBankAddress', 'address', plain, 5, 70),
];

export type MainField = (typeof mainFields)[number]['name'];
export type CorrespondentField = (typeof correspondentFields)[number]['name'];

/** Where a withdrawal is to go, as the client has entered it. */
export interface WithdrawProposal extends Record<MainField, string> {
  account: number;
  correspondent?: Record<CorrespondentField, string>;
}

/**
 * Without a correspondent the spread adds nothing, so the bank_correspondent key is absent and not
 * undefined.
 */
export const withdrawalOf = (amount: string, { correspondent, ...main }: WithdrawProposal) => ({
  amount,
  client_address: main.benefAddress,
  client_name_bank: main.benefName,
  // the form doesn't ask for the bank's name
  bank: { iban: main.iban, swift_bic: main.swift, bank_address: main.bankAddress, bank_name: '-' },
  ...(correspondent && {
    bank_correspondent: {
      iban: correspondent.correspondentIban,
      swift_bic: correspondent.correspondentSwift,
      bank_name: correspondent.correspondentBankName,
      bank_address: correspondent.correspondentBankAddress,
    },
  }),
});
