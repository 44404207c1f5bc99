/*
 * Draws a labelled number input bound to a form control that the parent owns, with an optional
 * unit, an error line and projected content. While the user types, `DigitOnlyDirective` gets the
 * limits computed here; when the input reports a change, the text is normalized and written back
 * to the control if it differs. The parent hands in validity and errors, and hears of focus
 * through `focused`.
 */
import { booleanAttribute, ChangeDetectionStrategy, Component, computed, input, output } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { DigitOnlyDirective } from '@ui/number-field/digit-only.directive';
import { normalizeTyped } from './typed-numbers';

/**
 * Shared by all fields of the page, so that each default id is different.
 */
let fields = 0;

/** A price, a volume or an amount to type. Its content stands at the right edge, after the unit. */
@Component({
  selector: 'kx-number-field',
  imports: [DigitOnlyDirective, ReactiveFormsModule, TranslatePipe],
  template: `
    <div
      class="flex h-14 items-center rounded-control border bg-surface outline-offset-[-1px] has-[input:focus]:outline-2"
      [class]="isInvalid() ? 'border-danger outline-danger' : 'border-field outline-primary'"
    >
      <!-- a control that is disabled would drop out of its form's value -->
      <fieldset class="m-0 min-w-0 flex-1 border-0 p-0 disabled:opacity-50" [disabled]="disabled()">
        <label class="block truncate px-3 text-xs text-medium" [for]="inputId()">{{
          label() | translate
        }}</label>
        <div class="flex items-baseline gap-2 px-3">
          <input
            #field
            autocomplete="off"
            class="w-full min-w-0 p-0 font-medium outline-none!"
            decimal
            kxDigitOnly
            [allowNegatives]="allowNegatives()"
            [attr.aria-describedby]="inputId() + '-error'"
            [attr.aria-invalid]="isInvalid()"
            [attr.inputmode]="inputmode()"
            [decimalStep]="digits()"
            [digitOnlyPattern]="pattern()"
            [formControl]="control()"
            [id]="inputId()"
            (blur)="focused.emit(false)"
            (change)="commit(field.value)"
            (focus)="focused.emit(true)"
          />
          @if (unit()) {
            <span class="shrink-0 text-sm text-medium">{{ unit() }}</span>
          }
        </div>
      </fieldset>
      <ng-content />
    </div>
    <p aria-live="polite" class="text-sm text-danger" [class.pt-1]="error()" [id]="inputId() + '-error'">
      {{ error() }}
    </p>
  `,
  host: { class: 'block min-w-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NumberFieldComponent {
  readonly control = input.required<FormControl<string | null>>();
  /** A translation key, or ready to show. */
  readonly label = input.required<string>();
  readonly unit = input<string | null>();
  /** The most digits after the point; any number of them when left out. */
  readonly digits = input<number>();
  /**
   * The bare attribute is enough to turn it on.
   */
  readonly allowNegatives = input(false, { transform: booleanAttribute });
  readonly inputmode = input('decimal');
  /**
   * The first field gets `kx-number-1`. The label and the error line refer to this id, so one
   * given from outside must be unique on the page. The counter moves on even then, which only
   * leaves a gap.
   */
  readonly inputId = input(`kx-number-${++fields}`);
  readonly disabled = input(false);
  /** Forms write without events, so the field is told of its validity. */
  readonly invalid = input(false);
  /** Ready to show; it marks the field too. */
  readonly error = input<string | null>();
  readonly focused = output<boolean>();

  /**
   * An error text marks the field even while `invalid` is false.
   */
  protected readonly isInvalid = computed(() => this.invalid() || !!this.error());
  protected readonly pattern = computed(() => {
    const digits = this.digits();
    const sign = this.allowNegatives() ? '-?' : '';
    // With 2 digits, `12`, `12.` and `12,34` match and `12.345` doesn't. Zero digits is a real
    // limit, hence the comparison with `undefined`; without a limit there is no pattern at all,
    // and the sign isn't part of one either.
    return digits === undefined ? undefined : `^${sign}\\d+([.,])?(\\d{0,${digits}})?$`;
  });

  protected commit(text: string): void {
    const normal = normalizeTyped(text, this.digits());
    // Setting the control also rewrites the input. Text that is normal already is left alone, so
    // the control doesn't announce the same value twice.
    if (normal !== text) this.control().setValue(normal);
  }
}
