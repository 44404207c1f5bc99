/*
 * A tap calls `run`, which hands the bound data to the bound action and waits for its promise or
 * for the end of its observable. The state in `state$` feeds `isBusy`, which turns further calls
 * away, and it changes together with the class on the host element. Both go back on success and on
 * failure, and a failure is passed on to whoever called `run`.
 */
import { Directive, ElementRef, type OnInit, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { BehaviorSubject, type Observable, isObservable, lastValueFrom, map } from 'rxjs';
import { stopEvent } from '@core/stop-event';

/** Runs an action on a tap and takes no further taps until it has settled. */
@Directive({
  selector: '[kxProcessingAction]',
  exportAs: 'kxProcessing',
  host: { '(click)': 'run($event)' },
})
export class ProcessingActionDirective<Data> implements OnInit {
  readonly kxProcessingAction = input.required<(data: Data) => Promise<unknown> | Observable<unknown>>();
  readonly kxProcessingData = input<Data | null>(null);
  readonly state$ = new BehaviorSubject<'idle' | 'processing'>('idle');
  /**
   * `requireSync` holds because a `BehaviorSubject` emits its value on subscription; the signal
   * therefore never starts as undefined.
   */
  readonly isBusy = toSignal(this.state$.pipe(map((state) => state === 'processing')), { requireSync: true });

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * Inputs aren't set yet in the constructor, and reading a required one there would throw.
   */
  ngOnInit(): void {
    if (typeof this.kxProcessingAction() !== 'function') throw new Error('Invalid Input Type');
  }

  async run(event?: Event): Promise<void> {
    if (event) stopEvent(event);
    // a key can press what a finger can't
    if (this.isBusy()) return;
    // Set before the action is called, so that a second tap finds it even if the action itself
    // takes taps into account synchronously.
    this.setBusy(true);
    try {
      // Inside the `try`, so that an action which throws before it returns a promise frees the
      // button too.
      const result = this.kxProcessingAction()(this.kxProcessingData() as Data);
      // The default value keeps an observable that completes without a value from counting as a
      // failure. One that doesn't complete keeps the button busy.
      await (isObservable(result) ? lastValueFrom(result, { defaultValue: undefined }) : result);
    } finally {
      this.setBusy(false);
    }
  }

  private setBusy(busy: boolean): void {
    this.state$.next(busy ? 'processing' : 'idle');
    this.host.classList.toggle('pointer-events-none', busy);
  }
}
