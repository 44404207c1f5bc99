import {
  EnvironmentInjector,
  Injectable,
  InjectionToken,
  createEnvironmentInjector,
  inject,
  signal,
} from '@angular/core';
import { Actions, ofType, provideEffects } from '@ngrx/effects';
import { type Action, type ActionReducer, ReducerManager, ScannedActionsSubject } from '@ngrx/store';
import { Observable, Subject, firstValueFrom, take } from 'rxjs';
import { appError } from '@core/state/actions';

export type LoadEffects = () => Promise<Parameters<typeof provideEffects>>;
export const LOAD_EFFECTS = new InjectionToken<LoadEffects>('load-effects');

type Slices = Record<string, ActionReducer<unknown>>;
export const LOAD_SLICES = new InjectionToken<() => Promise<Slices>>('load-slices');

/**
 * The effects and most slices are no part of the first screen: they come after it, and are then told of everything
 * that was dispatched before them.
 */
@Injectable({ providedIn: 'root' })
export class LateEffects {
  private readonly loadSlices = inject(LOAD_SLICES);
  private readonly loadEffects = inject(LOAD_EFFECTS);
  private readonly reducers = inject(ReducerManager);
  private readonly injector = inject(EnvironmentInjector);
  private readonly dispatched = inject(ScannedActionsSubject);
  private readonly early: Action[] = [];
  private readonly recorder = this.dispatched.subscribe((action) => this.early.push(action));
  private loading: Promise<void> | undefined;
  private readonly begun = new Subject<void>();
  readonly started = firstValueFrom(this.begun);
  private readonly failed = signal(false);
  /** Nothing goes on then: whoever needs them waits for ever. */
  readonly hasFailed = this.failed.asReadonly();

  start(): Promise<void> {
    this.loading ??= this.load();
    return this.started;
  }

  private async load(): Promise<void> {
    try {
      const [slices, effects] = await Promise.all([this.loadSlices(), this.loadEffects()]);
      this.addSlices(slices);
      this.register(effects);
    } catch (error) {
      // the app's error handler loads the page anew, and tells only of what that doesn't mend
      this.dispatched.pipe(ofType(appError), take(1)).subscribe(() => this.failed.set(true));
      throw error;
    }
  }

  private addSlices(slices: Slices): void {
    const caughtUp = Object.entries(slices).map(([name, reduce]): [string, ActionReducer<unknown>] => {
      const first = this.early.reduce<unknown>((state, action) => reduce(state, action), undefined);
      return [name, (state = first, action) => reduce(state, action)];
    });
    this.reducers.addReducers(Object.fromEntries(caughtUp));
  }

  private register(effects: Parameters<typeof provideEffects>): void {
    const actions = new Actions(
      new Observable((subscriber) => {
        // also what the effects before this one answer to it
        for (const action of this.early) subscriber.next(action);
        return this.dispatched.subscribe(subscriber);
      }),
    );
    createEnvironmentInjector(
      [{ provide: Actions, useValue: actions }, provideEffects(...effects)],
      this.injector,
    );
    this.recorder.unsubscribe();
    this.early.length = 0;
    this.begun.next();
  }
}
