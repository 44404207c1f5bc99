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
      <p class="text-sm text-danger">{{ key | translate: errors() }}</p>
    }
  `,
  host: { 'aria-live': 'polite' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FieldErrorComponent {
  readonly control = input.required<AbstractControl>();
  readonly errors = input.required<ValidationErrors | null>();

  protected readonly shown = toSignal(
    toObservable(this.control).pipe(
      switchMap((control) =>
        control.events.pipe(
          startWith(null),
          map(() => control.invalid && (control.dirty || control.touched)),
        ),
      ),
    ),
  );
  protected readonly text = computed(() => {
    const errors = this.errors() ?? {};
    // brings its own key, or the server's words
    if (typeof errors['incorrect'] === 'string') return errors['incorrect'];
    const keys = Object.keys(errors);
    const common = keys.find((key) => general.includes(key));
    if (common) return 'validations.error.general.' + common;
    return keys[0] && 'validations.error.custom.' + keys[0];
  });
}
