import type { ValidatorFn } from '@angular/forms';
import { parseLocaleNumber } from './typed-numbers';

/** Checks a field of a take profit, stop loss or trailing stop while the level's `checkbox` is on. */
const levelValidator =
  (field: 'price' | 'pips' | 'accCur', isPositive: boolean): ValidatorFn =>
  (level) => {
    const control = level.get(field);
    const value: unknown = parseLocaleNumber(control?.value);
    const isNumber = typeof value === 'number' && !Number.isNaN(value);
    const error = !isNumber ? { required: true } : isPositive && value <= 0 ? { minimum: true } : null;
    const shown = level.get('checkbox')?.value ? error : null;
    if (shown || control?.errors) control?.setErrors(shown);
    return shown;
  };

export const tpSlPriceValidator = levelValidator('price', true);
export const tpSlPipsValidator = levelValidator('pips', true);
/** In the account's currency, where a level may also cost or bring nothing. */
export const tpSlAccCurValidator = levelValidator('accCur', false);
