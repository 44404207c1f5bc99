import {
  EnvironmentInjector,
  Injectable,
  InjectionToken,
  createEnvironmentInjector,
  inject,
} from '@angular/core';
import { Actions, provideEffects } from '@ngrx/effects';
import { type Action, ScannedActionsSubject } from '@ngrx/store';
import { Observable, Subject, firstValueFrom } from 'rxjs';

export type LoadEffects = () => Promise<Parameters<typeof provideEffects>>;
export const LOAD_EFFECTS = new InjectionToken<LoadEffects>('load-effects');

/**
 * Effects are half of the store and none of the first screen: they come after it, and are then told of everything
 * that was dispatched before them.
 */
@Injectable({ providedIn: 'root' })
export class LateEffects {
  private readonly load = inject(LOAD_EFFECTS);
  private readonly injector = inject(EnvironmentInjector);
  private readonly dispatched = inject(ScannedActionsSubject);
  private readonly early: Action[] = [];
  private readonly recorder = this.dispatched.subscribe((action) => this.early.push(action));
  private loading: Promise<void> | undefined;
  private readonly begun = new Subject<void>();
  readonly started = firstValueFrom(this.begun);

  start(): Promise<void> {
    this.loading ??= this.load().then((effects) => this.register(effects));
    return this.started;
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
