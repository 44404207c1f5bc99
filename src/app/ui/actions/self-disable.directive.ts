import { Directive, ElementRef, afterNextRender, inject, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, map, switchMap, takeWhile, timer } from 'rxjs';

/** Disables a button for some seconds after each tap, and counts them down. */
@Directive({ selector: '[kxSelfDisable]', host: { '(click)': 'taps.next()' } })
export class SelfDisableDirective {
  readonly kxSelfDisable = input(10);
  /** The seconds that are left. */
  readonly kxSelfDisableTimer = output<number>();

  protected readonly taps = new Subject<void>();
  private readonly button = inject<ElementRef<HTMLElement & { disabled: boolean }>>(ElementRef).nativeElement;

  constructor() {
    afterNextRender(() => (this.button.disabled = false));
    this.taps
      .pipe(
        switchMap(() => {
          // by the clock: a phone stops the timers of an app whose owner looks at another one
          const end = Date.now() + (this.kxSelfDisable() - 1) * 1000;
          return timer(0, 1000).pipe(
            map(() => Math.max(0, Math.round((end - Date.now()) / 1000))),
            takeWhile((left) => left > 0, true),
          );
        }),
        takeUntilDestroyed(),
      )
      .subscribe((left) => {
        this.button.disabled = left > 0;
        this.kxSelfDisableTimer.emit(left);
      });
  }
}
