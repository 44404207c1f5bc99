import { Directive, computed, inject, input, signal } from '@angular/core';
import { type ControlValueAccessor, NgControl } from '@angular/forms';

/** A field of a form that holds one value. */
@Directive()
export abstract class ValueField<Value> implements ControlValueAccessor {
  /** What a screen reader calls the field. */
  readonly label = input('');
  /** The value while the form has none. */
  protected abstract readonly empty: Value;
  private readonly given = signal<Value | null>(null);
  protected readonly value = computed(() => this.given() ?? this.empty);
  protected readonly isDisabled = signal(false);
  private report: (value: Value) => void = () => {};
  private touch: () => void = () => {};

  constructor() {
    inject(NgControl, { self: true }).valueAccessor = this;
  }

  writeValue(value: Value | null): void {
    this.given.set(value);
  }

  registerOnChange(report: (value: Value) => void): void {
    this.report = report;
  }

  registerOnTouched(touch: () => void): void {
    this.touch = touch;
  }

  setDisabledState(isDisabled: boolean): void {
    this.isDisabled.set(isDisabled);
  }

  protected change(value: Value): void {
    this.given.set(value);
    this.report(value);
    this.touch();
  }
}
