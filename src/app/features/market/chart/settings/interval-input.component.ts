/*
 * Lets a number be typed or moved by two buttons, under one set of rules. Typed text passes
 * through readNumber and the buttons through stepDown and stepUp, and the result is handed to
 * change(), inherited from ValueField. Typing counts only when the browser fires change, not on
 * each key. Turning the wheel takes the focus away, since a focused number field could otherwise
 * change its value while the client scrolls.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { LatinDigitsDirective } from '@ui/number-field/latin-digits.directive';
import { type NumberRules, readNumber, stepDown, stepUp } from './number-steps';
import { ValueField } from './value-field';

/** A number to type, or to change step by step. */
@Component({
  selector: 'kx-interval-input',
  imports: [IconButtonComponent, LatinDigitsDirective],
  template: `
    <kx-icon-button
      color="medium"
      label="chart.settings.less"
      [disabled]="isDisabled() || isLeast()"
      [icon]="icons.decrement"
      (click)="decrease()"
    />
    <input
      #field
      kxLatinDigits
      class="h-full w-16 min-w-0 flex-1 [appearance:textfield] text-center outline-none"
      [attr.aria-label]="label()"
      [attr.max]="max()"
      [attr.min]="min()"
      [attr.step]="inputType() === 'integer' ? step() : null"
      [disabled]="isDisabled()"
      [inputMode]="inputType() === 'integer' ? 'numeric' : 'decimal'"
      [type]="inputType() === 'integer' ? 'number' : 'text'"
      [value]="value()"
      (change)="commit(field)"
      (wheel)="field.blur()"
    />
    <kx-icon-button
      color="medium"
      label="chart.settings.more"
      [disabled]="isDisabled() || isMost()"
      [icon]="icons.increment"
      (click)="increase()"
    />
  `,
  host: { class: 'flex h-touch items-center rounded-control border border-field' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IntervalInputComponent extends ValueField<number> {
  readonly min = input<number>();
  readonly max = input<number>();
  readonly step = input(1);
  /**
   * Decides the field itself as well: 'integer' gives a native number input with a step, anything
   * else a text input with a decimal keyboard.
   */
  readonly inputType = input<NumberRules['inputType']>('integer');

  protected readonly icons = inject(COMMON_ICONS);
  /**
   * A missing bound becomes an infinite one, so the button stays usable. With min 1 it is disabled
   * at 1, and also at a value below that.
   */
  protected readonly isLeast = computed(() => this.value() <= (this.min() ?? -Infinity));
  protected readonly isMost = computed(() => this.value() >= (this.max() ?? Infinity));
  private readonly rules = computed((): NumberRules => ({
    min: this.min(),
    max: this.max(),
    step: this.step(),
    inputType: this.inputType(),
  }));

  protected readonly empty = 0;

  protected decrease(): void {
    this.change(stepDown(this.value(), this.rules()));
  }

  protected increase(): void {
    const next = stepUp(this.value(), this.rules());
    // At a limit the step may give back the same number, which isn't passed on as a change.
    if (next !== this.value()) this.change(next);
  }

  protected commit(field: HTMLInputElement): void {
    // Has to come before the text is rewritten, which reads the value that results from it. If the
    // value was 14 and is 14 again, the binding in the template sees no change and would leave the
    // typed text standing.
    this.change(readNumber(field.value, this.rules()));
    // the value may be the one from before, and the text another
    field.value = String(this.value());
  }
}
