/*
 * Wraps a password field with a strength bar and a list of rules, and serves the outer form as
 * both value accessor and validator. A keystroke goes from the inner control into a text signal
 * and on to the outer control. A value written from outside takes the opposite way and is not
 * reported back. The scores, the strength word and the bar are computed from that one signal, so
 * they cannot disagree.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  forwardRef,
  inject,
  signal,
  input,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import {
  type ControlValueAccessor,
  type Validator,
  type AbstractControl,
  FormControl,
  NG_VALIDATORS,
  NG_VALUE_ACCESSOR,
} from '@angular/forms';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { getPasswordRuleTexts, scorePassword } from '@core/forms/password-rules';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';
import { PasswordFieldComponent } from '@ui/forms/password-field.component';
import { isAcceptable, getStrengthStatus } from './strength';

/**
 * The keys have to match the `Strength` values, because the status is used directly as the index.
 */
const bars = { poor: 'w-1/3 bg-danger', medium: 'w-2/3 bg-warning', strong: 'w-full bg-success' };
/**
 * The decorator needs the class before it is defined, so the reference is resolved later.
 */
const itself = forwardRef(() => PasswordStrengthComponent);

/** The field for a new password. It validates the control that it is bound to, and hands over every keystroke. */
@Component({
  selector: 'kx-password-strength',
  imports: [IonIcon, PasswordFieldComponent, TranslatePipe],
  template: `
    <kx-password-field
      id="password"
      autocomplete="new-password"
      [control]="field"
      [label]="label()"
      (focusin)="isLeft.set(false)"
      (focusout)="leave()"
    />
    <div class="mt-2 h-1 overflow-hidden rounded-full bg-medium/20">
      <div class="h-full transition-[width]" [class]="bar()"></div>
    </div>
    <p class="mt-2 text-sm text-medium" aria-live="polite">
      {{ 'lk2.register.password-strength.label' | translate }}:
      @if (status(); as word) {
        <b>{{ 'lk2.register.password-strength.' + word | translate }}</b>
      }
    </p>
    @for (rule of rules(); track $index) {
      @let passes = scores()[$index];
      <p class="mt-1 flex gap-2 text-sm text-medium">
        <ion-icon
          aria-hidden="true"
          class="mt-0.5 size-4 shrink-0"
          [class.text-danger]="!passes && isLeft()"
          [class.text-success]="passes"
          [src]="passes ? icons.completed : icons.close"
        />
        {{ rule }}
      </p>
    }
  `,
  providers: [NG_VALUE_ACCESSOR, NG_VALIDATORS].map((provide) => ({
    provide,
    useExisting: itself,
    multi: true,
  })),
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordStrengthComponent implements ControlValueAccessor, Validator {
  /** A translation key. */
  readonly label = input.required<string>();

  protected readonly icons = inject(COMMON_ICONS);
  /**
   * An inner control, separate from the one of the outer form, which is reached only through the
   * registered callbacks.
   */
  protected readonly field = new FormControl('', {
    nonNullable: true,
    // `FormControl` runs its validators while it is being constructed, so `validate` must not read
    // `this.field` or a member declared further down.
    validators: (own) => this.validate(own),
  });
  /**
   * Mirrors the value of the control, since `computed` does not notice changes of a `FormControl`.
   */
  private readonly text = signal('');
  /**
   * Undefined until the texts arrive, and no rule is drawn till then. The template pairs texts and
   * scores by index, so both lists need the same order.
   */
  protected readonly rules = toSignal(getPasswordRuleTexts(inject(TranslateService)));
  protected readonly scores = computed(() => scorePassword(this.text()).scores);
  protected readonly status = computed(() => getStrengthStatus(this.text()));
  /**
   * An empty password has no status and gives a bar of no width, while "Abcde1!" is poor and fills
   * a third.
   */
  protected readonly bar = computed(() => {
    const status = this.status();
    return status ? bars[status] : 'w-0';
  });
  /**
   * Failed rules turn red only while this is true, so nobody is scolded in the middle of typing.
   */
  protected readonly isLeft = signal(false);
  private changed?: (password: string) => void;
  private touched?: () => void;

  constructor() {
    // Hears edits by the client alone, since the writes from outside are made with `emitEvent:
    // false`.
    this.field.valueChanges.pipe(takeUntilDestroyed()).subscribe((password) => {
      this.text.set(password);
      this.changed?.(password);
    });
  }

  /**
   * A form reset may pass null, which becomes an empty text. The signal is set by hand because the
   * silent `setValue` skips the subscription that would do it.
   */
  writeValue(password: string | null): void {
    this.field.setValue(password ?? '', { emitEvent: false });
    this.text.set(password ?? '');
  }
  registerOnChange(changed: (password: string) => void): void {
    this.changed = changed;
  }
  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }
  setDisabledState(isDisabled: boolean): void {
    // Enabling or disabling would otherwise emit the unchanged value, and the outer form would
    // take it for an edit.
    this.field[isDisabled ? 'disable' : 'enable']({ emitEvent: false });
  }

  /**
   * Serves two controls: the outer one through `NG_VALIDATORS` and the inner one through its own
   * validator. Null means valid.
   */
  validate({ value }: AbstractControl<string | null>) {
    return isAcceptable(value ?? '') ? null : { message: 'invalid password' };
  }

  /**
   * `focusout` bubbles, so this also runs when the focus moves between elements inside the field;
   * the `focusin` that follows takes the red marks back.
   */
  protected leave(): void {
    this.isLeft.set(true);
    this.touched?.();
  }
}
