import type { Store } from '@ngrx/store';
import { combineLatest, filter, map, type MonoTypeOperatorFunction } from 'rxjs';
import { ConnectionStatus } from '@core/state/connection-status';
import { selectConnectionStatus } from '@core/state/selectors';

/** Passes on what is to be loaded, and repeats the last of it whenever a new connection is ready. */
export const againAtReady =
  <Request>(store: Store): MonoTypeOperatorFunction<Request> =>
  (requests) =>
    combineLatest([
      requests,
      store
        .select(selectConnectionStatus)
        .pipe(filter((status, index) => index === 0 || status === ConnectionStatus.Ready)),
    ]).pipe(map(([request]) => request));
