import { inject } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { LOGGER } from '../tokens';

/** Gives the key of what is wrong with a value, or null. */
export type Rule = (value: unknown) => string | null;
/** What must hold, and the key for when it doesn't. */
export type Demand<Value> = readonly [holds: (value: Value) => boolean, failure: string];

export const FIELD_REQUIRED = 'tandix.validations.fieldRequired';
export const FIELD_INVALID = 'tandix.validations.fieldInvalid';

export const lastFailure = <Value>(value: Value, demands: readonly Demand<Value>[]): string | null =>
  demands.findLast(([holds]) => !holds(value))?.[1] ?? null;

export const requiredText =
  (pattern?: RegExp, failure = FIELD_INVALID): Rule =>
  (value) => {
    if (typeof value !== 'string' || !value) return FIELD_REQUIRED;
    return !pattern || pattern.test(value) ? null : failure;
  };

/** Takes a number or its text. What is none, or can't be held exactly, isn't asked anything further. */
export const requiredNumber =
  (...demands: readonly Demand<number>[]): Rule =>
  (value) => {
    const number = typeof value === 'string' && value.trim() ? Number(value) : value;
    if (typeof number !== 'number' || Number.isNaN(number)) return FIELD_REQUIRED;
    return Math.abs(number) > Number.MAX_SAFE_INTEGER ? FIELD_INVALID : lastFailure(number, demands);
  };

export const oneOf = (values: readonly number[]): Rule =>
  requiredNumber([(value) => values.includes(value), FIELD_INVALID]);

export const mustBeOn: Rule = (value) => (value === true ? null : FIELD_REQUIRED);

/** By the names of controls. One without a rule, or with `false` in its place, may hold anything. */
export type Rules = Readonly<Record<string, Rule | false | undefined>>;

/**
 * Checks a form when the client wants to go on. Each failure stands on its control as `incorrect`, for
 * `kx-field-error`, until the control is edited.
 */
export function injectFormCheck(): (form: FormGroup, rules: Rules) => boolean {
  const logger = inject(LOGGER);
  return (form, rules) => {
    const failures = Object.entries(form.controls).map(([name, control]) => {
      const failure = (rules[name] || undefined)?.(control.value);
      control.setErrors(failure ? { incorrect: failure } : null);
      if (failure) {
        control.markAsTouched();
        logger.error(`Field ${name}. Error: ${failure}`);
      }
      return failure;
    });
    return !failures.some(Boolean);
  };
}
