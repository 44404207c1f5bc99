import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { AbstractControl, ValidationErrors } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { map, startWith, switchMap } from 'rxjs';

const general = ['required', 'minlength', 'maxlength', 'fullname', 'lettersNumbersAndPunctuation'];

/** Why a field is refused, once the client has been in it. */
@Component({
  selector: 'kx-field-error',
  imports: [TranslatePipe],
  template: `
    @if (shown() && text(); as key) {
      <p class="text-sm text-danger">{{ key | translate: counting() }}</p>
    }
  `,
  host: { 'aria-live': 'polite' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldErrorComponent {
  readonly control = input.required<AbstractControl>();
  /** The control's own, unless the screen says which of them count now. */
  readonly errors = input<ValidationErrors | null>();

  private readonly state = toSignal(
    toObservable(this.control).pipe(
      switchMap((control) =>
        control.events.pipe(
          startWith(null),
          map(() => ({
            isShown: control.invalid && (control.dirty || control.touched),
            errors: control.errors,
          })),
        ),
      ),
    ),
  );
  protected readonly shown = computed(() => this.state()?.isShown);
  protected readonly counting = computed(() => {
    const errors = this.errors();
    return errors === undefined ? this.state()?.errors : errors;
  });
  protected readonly text = computed(() => {
    const errors = this.counting() ?? {};
    // brings its own key, or the server's words
    if (typeof errors['incorrect'] === 'string') return errors['incorrect'];
    const keys = Object.keys(errors);
    const common = keys.find((key) => general.includes(key));
    if (common) return 'validations.error.general.' + common;
    return keys[0] && 'validations.error.custom.' + keys[0];
  });
}
