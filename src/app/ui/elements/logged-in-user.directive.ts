import { Directive, ElementRef, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { filter, take } from 'rxjs';
import { selectIdentity } from '@core/state/selectors';

/** Takes its element away from guests, for good: a screen that opens after a login is built anew. */
@Directive({ selector: '[kxLoggedInUser]' })
export class LoggedInUserDirective {
  constructor() {
    const { style } = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    inject(Store)
      .select(selectIdentity)
      .pipe(
        filter((identity) => !!identity?.isGuest),
        take(1),
        takeUntilDestroyed(),
      )
      .subscribe(() => (style.display = 'none'));
  }
}
