import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store, type Action } from '@ngrx/store';
import {
  catchError,
  concat,
  concatMap,
  defer,
  exhaustMap,
  filter,
  from,
  map,
  mergeMap,
  NEVER,
  retry,
  scan,
  startWith,
  Subject,
  switchMap,
  take,
  takeUntil,
  tap,
  throwError,
  throwIfEmpty,
  timer,
  withLatestFrom,
  type MonoTypeOperatorFunction,
  type Observable,
  type OperatorFunction,
} from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { toLog } from '@core/errors/end-on-failure';
import { SubscriptionService } from '@core/network/subscription.service';
import { clientReady, updateConnectionState } from '@core/state/actions';
import { ConnectionStatus } from '@core/state/connection-status';
import { CoreStoreService } from '@core/state/core-store.service';
import { selectApplicationState } from '@core/state/selectors';
import { LOGGER } from '@core/tokens';

type Flatten = <From, To>(project: (value: From) => Observable<To>) => OperatorFunction<From, To>;

/** What becomes of a trigger that comes while an earlier one still waits for its answer. */
const orders = {
  /** It takes the place of the earlier one. */
  newest: switchMap,
  /** Both go on side by side. */
  together: mergeMap,
  /** It waits for its turn. */
  inTurn: concatMap,
  /** It is dropped. */
  whenIdle: exhaustMap,
} satisfies Record<string, Flatten>;

/** What `createAction` makes. */
export type Creator = { readonly type: string } & ((...payload: never[]) => Action);
type Actionlike = Action | readonly Action[] | undefined;

interface CommandEffect<Trigger extends Action, Answer> {
  order: keyof typeof orders;
  /** Runs once, where services can be injected, and gives the call that each trigger makes. */
  call: () => (trigger: Trigger) => Observable<Answer>;
  /** After these actions nobody waits for the answer any more. */
  until?: readonly Creator[];
  /** What is dispatched on the answer; nothing when left out. */
  answer?: (answer: Answer, trigger: Trigger) => Actionlike;
  /** What is dispatched on a failure. */
  failure?: (error: unknown, trigger: Trigger) => Actionlike;
  /** A failure is not only logged: it goes to the effects' error policy, and so to the server. */
  reportsFailure?: true;
}

/** On this action make that call and dispatch its answer. A failed call leaves the effect listening. */
export function commandEffect<Made extends Creator, Answer>(
  triggers: Made | readonly Made[],
  { order, call, until = [], answer, failure, reportsFailure }: CommandEffect<ReturnType<Made>, Answer>,
) {
  return createEffect(
    () => {
      const logger = inject(LOGGER);
      const request = call();
      const abandoned = triggered(until);
      const respond = (trigger: ReturnType<Made>) =>
        defer(() => request(trigger)).pipe(
          takeUntil(abandoned),
          mergeMap((value) => dispatched(answer?.(value, trigger))),
          catchError((error: unknown) => {
            const consequence = dispatched(failure?.(error, trigger));
            if (reportsFailure)
              return concat(
                consequence,
                throwError(() => error),
              );
            logger.error(failureText(error));
            return consequence;
          }),
        );
      const flatten: Flatten = orders[order];
      return triggered(triggers).pipe(flatten(respond));
    },
    { functional: true },
  );
}

function triggered<Made extends Creator>(triggers: Made | readonly Made[]) {
  const types = [triggers].flat().map((creator) => creator.type);
  return inject(Actions).pipe(filter((action): action is ReturnType<Made> => types.includes(action.type)));
}

const dispatched = (actions: Actionlike): Observable<Action> => from(actions ? [actions].flat() : []);

/**
 * For a load that is remembered as being under way. Sent before Ready it would be dropped without an end, so it waits
 * for Ready, and is sent again over each new connection until it is answered.
 */
export function askWhenReady() {
  const { isReady$ } = inject(CoreStoreService);
  return <Answer>(ask: () => Observable<Answer>) => isReady$.pipe(switchMap(ask), take(1));
}

/**
 * For what nobody can ask for again by a tap, such as the list of what the server is to send. A refused request is sent
 * again after five seconds, then less and less often, `until` another takes its place.
 */
export const sendAgain = <Answer>(
  tell: (failure: unknown) => void,
  until: Observable<unknown> = NEVER,
): MonoTypeOperatorFunction<Answer> =>
  retry({
    delay: (failure, attempt) => {
      tell(failure);
      return timer(5000 * 2 ** Math.min(attempt - 1, 6)).pipe(takeUntil(until));
    },
  });

/** The line took the request along. */
export class LostRequest extends Error {}

/** A lost request ends without an answer. For whoever waits for one that is a failure. */
export const answered = <Answer>(request: string): MonoTypeOperatorFunction<Answer> =>
  throwIfEmpty(() => new LostRequest(`${request} got no answer`));

/** The answer with what has been notified since the request. That is newer. */
export const withNews = <Answer, Notice>(
  notices: Observable<Notice>,
): OperatorFunction<Answer, [Answer, readonly Notice[]]> =>
  withLatestFrom(
    notices.pipe(
      scan((news: readonly Notice[], notice) => [...news, notice], []),
      startWith([]),
    ),
  );

/** Each of these notifications becomes one action. */
export const notificationEffect = <Notice>(
  notices: () => Observable<Notice>,
  action: (notice: Notice) => Action,
) => createEffect(() => notices().pipe(map(action)), { functional: true });

/**
 * Asks the server for these notifications after every login, before any list is asked for: what happens between
 * a list and its subscription is never told.
 */
export function subscribeOnLogin(...notificationIds: number[]) {
  return createEffect(() => lateNotifications(...notificationIds), { functional: true, dispatch: false });
}

/** The same, for an effect that loads what was missed: emits when they come only after a refusal. */
export function lateNotifications(...notificationIds: number[]): Observable<unknown> {
  const log = toLog(inject(LOGGER));
  const late = new Subject<unknown>();
  // at once, and not when the effect starts: by then the effects before it may have asked for their lists
  inject(SubscriptionService).keepSubscribed(notificationIds, (answers) => {
    let wasRefused = false;
    return answers.pipe(
      sendAgain((failure) => {
        wasRefused = true;
        log(failure);
      }),
      tap((answer) => wasRefused && late.next(answer)),
    );
  });
  return late;
}

/**
 * Tells of each new connection. What was loaded over the last one may have changed since. To be called where services
 * can be injected.
 */
export const newConnections = () =>
  inject(Actions).pipe(
    ofType(updateConnectionState),
    filter(({ status }) => status === ConnectionStatus.Connected),
  );

/** The logins that follow a return from the background. To be called where services can be injected. */
export function loginsAfterResume() {
  return inject(Actions).pipe(
    ofType(clientReady),
    withLatestFrom(inject(Store).select(selectApplicationState)),
    filter(([, state]) => state === 'active'),
    map(([login]) => login),
  );
}
