import type { AbstractControl, AsyncValidatorFn, ValidationErrors } from '@angular/forms';
import type { Store } from '@ngrx/store';
import { map, of, take } from 'rxjs';
import { oppositeOf } from '@sdk/trading/enums';
import { selectClosableVolume } from '@store/orders/selectors';
import {
  checkAmount,
  checkNetting,
  checkPrice,
  checkVolume,
  onlyCloses,
  type OrderFormError,
  type OrderFormValue,
} from './order-checks';

const checks = { price: checkPrice, amount: checkAmount, volume: checkVolume };

/** The volume has two judges: what the netting check last said waits here while the form's check objects. */
const nettingErrors = new WeakMap<AbstractControl, OrderFormError>();

/** Checks the order ticket as a whole, and marks each field with its own error under the field's name. */
export function validateOrderForm(form: AbstractControl): ValidationErrors | null {
  const order: OrderFormValue = form.getRawValue();
  const errors: ValidationErrors = {};
  for (const [field, check] of Object.entries(checks)) {
    const error = check(order);
    if (error) errors[field] = error;
    const control = form.get([field, 'val']);
    if (!control) continue;
    const shown = error ?? nettingErrors.get(control);
    if (shown || control.errors?.[field]) control.setErrors(withError(control, field, shown));
  }
  return Object.keys(errors).length ? errors : null;
}

/**
 * Keeps an order from more than it may close, where the instrument lets positions only be reduced. It belongs to
 * the volume; a change of the direction, the type, the account or the instrument has to run it again.
 */
export function nettingVolumeValidator(store: Store, form: AbstractControl): AsyncValidatorFn {
  return (control) => {
    const order: OrderFormValue = form.getRawValue();
    const symbol = onlyCloses(order) ? order.instrumentFeed?.instrument?.symbol : null;
    const held = oppositeOf(order.direction);
    const error = symbol
      ? store.select(selectClosableVolume({ symbol, direction: held })).pipe(
          take(1),
          map((closable) => checkNetting(order, closable)),
        )
      : of(null);
    return error.pipe(map((found) => nettingAnswer(control, found)));
  };
}

/** All that is wrong with the control: the answer takes the place of its errors. */
function nettingAnswer(control: AbstractControl, error: OrderFormError | null): ValidationErrors | null {
  if (error) nettingErrors.set(control, error);
  else nettingErrors.delete(control);
  const shown: OrderFormError | undefined = control.errors?.['volume'];
  return shown && shown.type !== 'nettingVolume' ? control.errors : withError(control, 'volume', error);
}

function withError(
  { errors }: AbstractControl,
  key: string,
  error: OrderFormError | null | undefined,
): ValidationErrors | null {
  const { [key]: _, ...others } = errors ?? {};
  const all = error ? { ...others, [key]: error } : others;
  return Object.keys(all).length ? all : null;
}
