import type { AbstractControl, ValidationErrors, ValidatorFn } from '@angular/forms';

const textOf = (control: AbstractControl<unknown>) => (control.value as string | null | undefined) ?? '';

const matches =
  (pattern: RegExp, error: string): ValidatorFn =>
  (control) =>
    pattern.test(textOf(control)) ? null : { [error]: true };

const lettersNumbersAndPunctuation = /^[A-Za-z0-9., -]*$/;

/** The check of ISO 13616: the last two of its digits make the whole number leave 1 when divided by 97. */
function iban(control: AbstractControl): ValidationErrors | null {
  const text = textOf(control).toUpperCase();
  if (!/^[A-Z0-9]+$/.test(text)) return { ibanInvalidCharacters: true };
  const digits = (text.slice(4) + text.slice(0, 4)).replace(/[A-Z]/g, (letter) =>
    String(parseInt(letter, 36)),
  );
  return BigInt(digits) % 97n === 1n ? null : { ibanInvalidCheckSum: true };
}

/** Bank details as banks take them: Latin letters only. A missing value is an empty text. */
export const bankFieldValidators = {
  iban,
  swift: matches(/^[A-Z]{6}[A-Z0-9]*$/, 'swiftInvalidCharacters'),
  fullname: matches(/^[A-Za-z]+([ '-][A-Za-z]+)*$/, 'fullname'),
  lettersNumbersAndPunctuation: matches(lettersNumbersAndPunctuation, 'lettersNumbersAndPunctuation'),
  beneficiaryAddress: matches(lettersNumbersAndPunctuation, 'beneficiaryAddressInvalidCharacters'),
};
