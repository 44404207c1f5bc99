/*
 * Builds the typed form for opening a real account from emptyForm, adding validators by control
 * name and a group of three ISK agreements. Values set by code go in through take, which emits no
 * value changes, so listeners on a control don't mistake them for a choice.
 */
import { FormControl, FormGroup, type ValidatorFn, Validators } from '@angular/forms';
import { agentIdValidator, checkboxRequiredValidator, requiredIf } from '@core/forms/validators';
import { AccountKind } from '../account-types';
import { type AccountPreset, type OpeningFormValue, emptyForm } from './opening-form';

type Controls = { [Name in keyof OpeningFormValue]: FormControl<OpeningFormValue[Name]> };

const validators: Partial<Record<string, ValidatorFn>> = {
  positionAccountingModel: Validators.required,
  accountType: Validators.required,
  currency: Validators.required,
  leverage: Validators.required,
  // Depends on a sibling control, and Angular doesn't rerun it when that sibling changes; take
  // does so explicitly. While the control has no parent yet, the condition is undefined.
  leverageText: (control) => requiredIf(control.parent?.get('leverageRequired')?.value, control),
  agent_id: agentIdValidator(),
};

const control = <Value>(value: Value, validator?: ValidatorFn) =>
  new FormControl(value, { nonNullable: true, validators: validator ?? null });
const agreement = () => control(false, checkboxRequiredValidator);

const controls = () => ({
  ...(Object.fromEntries(
    Object.entries(emptyForm).map(([name, value]) => [name, control(value, validators[name])]),
  ) as Controls),
  flags: new FormGroup({ 'flag-info': agreement(), 'flag-terms': agreement(), 'tax-residency': agreement() }),
});

/**
 * Validity is still recomputed up to the parent; only the events are held back.
 */
const silently = { emitEvent: false };

/** The controls of a real account's form. A control tells only of what the client has changed. */
export class AccountRealForm extends FormGroup<ReturnType<typeof controls>> {
  constructor() {
    super(controls());
    this.take({});
  }

  /** Takes values that follow from a choice or come from the server. The notice of a failed opening stays. */
  take(values: AccountPreset): void {
    // Saved first, because patchValue validates the form again and would wipe errors set by hand.
    const { errors } = this;
    const { leverageText, flags } = this.controls;
    this.patchValue(values, silently);
    // Enabling the flags inside a disabled form would make the form itself enabled again. For
    // kinds other than ISK the agreements are unticked and disabled, so they don't count towards
    // validity.
    if (this.enabled) {
      const isIsk = this.controls.accountType.value === AccountKind.ISK;
      if (!isIsk) flags.reset(undefined, silently);
      flags[isIsk ? 'enable' : 'disable'](silently);
      leverageText.updateValueAndValidity(silently);
    }
    // Also the one step here that emits: listeners to the form's events learn of the new values
    // through this status change.
    this.setErrors(errors);
  }
}
