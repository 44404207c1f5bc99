import { inject } from '@angular/core';
import { NavigationEnd, Router } from '@angular/router';
import { type MonoTypeOperatorFunction, filter, fromEvent, merge, take, takeUntil, timer } from 'rxjs';
import { pathOf } from '@core/path-of';

/** How long a client waits for what he has tapped. */
export const PATIENCE_MS = 10_000;

/** Each call gives a signal that is aborted once the client has left the present path. */
export function injectPathWatch(): () => AbortSignal {
  const router = inject(Router);
  const path = () => pathOf(router.url);
  return () => {
    const left = new AbortController();
    const start = path();
    const elsewhere$ = router.events.pipe(
      filter((event) => event instanceof NavigationEnd && path() !== start),
    );
    elsewhere$.pipe(take(1)).subscribe(() => left.abort());
    return left.signal;
  };
}

/**
 * Ends the wait of a tap, for the list of accounts for example, when the client goes elsewhere or after ten seconds:
 * what he asked for would come as a surprise.
 */
export function injectWhileAwaited(): <T>() => MonoTypeOperatorFunction<T> {
  const watch = injectPathWatch();
  return () => takeUntil(merge(fromEvent(watch(), 'abort'), timer(PATIENCE_MS)));
}
