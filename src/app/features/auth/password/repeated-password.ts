import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import type { FormControl } from '@angular/forms';
import { showFieldError } from '@ui/forms/server-errors';

/** Gives the check whether both fields hold the same; the second one says so if not. Made where `inject` works. */
export function injectRepetitionCheck(
  password: FormControl<string>,
  again: FormControl<string>,
): () => boolean {
  // the mismatch may be mended in either field
  password.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => again.updateValueAndValidity());
  return () => {
    if (password.value === again.value) return true;
    showFieldError(again, 'lk2.password.new.notequal');
    return false;
  };
}
