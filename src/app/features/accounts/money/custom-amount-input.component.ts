/*
 * Runs each keystroke through typeAmount(), writes the regrouped text back to the input and emits
 * the value behind it. The input element is driven by hand and not bound, so onInput() and write()
 * are the two places that change its text, and both record it in the same field.
 */
import { ChangeDetectionStrategy, Component, ElementRef, input, output, viewChild } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { timer } from 'rxjs';
import { type AmountRule, caretIn, typeAmount } from './amount';

/** The dialog has slid in by then. */
const FOCUS_DELAY = 300;

/** An amount of money, regrouped as it is typed. What it projects stands under the field. */
@Component({
  selector: 'kx-custom-amount-input',
  imports: [TranslatePipe],
  template: `
    <label class="text-sm" for="amount" [class]="invalid() ? 'text-danger' : 'text-medium'">{{
      label() | translate
    }}</label>
    <div class="flex items-baseline gap-2">
      <input
        #field
        autocomplete="off"
        class="w-full min-w-0 border-0 bg-transparent p-0 text-3xl font-bold outline-none"
        data-testid="custom-amount-input"
        id="amount"
        inputmode="decimal"
        placeholder="0.00"
        [attr.aria-invalid]="invalid()"
        (input)="onInput()"
      />
      <span class="text-lg font-medium text-medium">{{ currency() }}</span>
    </div>
    <ng-content />
  `,
  host: {
    class: 'kx-card flex flex-col gap-1 p-4 focus-within:border-primary',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CustomAmountInputComponent {
  readonly rule = input.required<AmountRule>();
  readonly label = input.required<string>();
  readonly currency = input.required<string>();
  readonly invalid = input(false);
  readonly amount = output<string>();

  private readonly field = viewChild.required<ElementRef<HTMLInputElement>>('field');
  /**
   * The last text put in the field, to which a refused keystroke falls back.
   */
  private shown = '';

  constructor() {
    timer(FOCUS_DELAY)
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.field().nativeElement.focus());
  }

  /**
   * For a parent that sets the amount itself, by a chip or a button. The text skips typeAmount(),
   * so it has to come already grouped.
   */
  write(text: string): void {
    this.field().nativeElement.value = this.shown = text;
    this.amount.emit(text);
  }

  protected onInput(): void {
    const field = this.field().nativeElement;
    const { value: raw, selectionStart } = field;
    const typed = typeAmount(raw, this.rule());
    field.value = this.shown = typed?.shown ?? this.shown;
    // Setting the value moves the caret, so its place is worked out and set afterwards. Typing the
    // last 0 of "1000" shows "1 000" and puts the caret at 5.
    const caret = caretIn(this.shown, raw, selectionStart ?? raw.length);
    field.setSelectionRange(caret, caret);
    // The value may differ from the text: with the withdrawal rule "100.0" stays in the field
    // while "100" is emitted. A refused keystroke emits nothing, so the parent keeps its amount.
    if (typed) this.amount.emit(typed.value);
  }
}
