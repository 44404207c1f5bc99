import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { clearLogs, sessionIdentityUpdate, sessionUpdate } from './state/actions';
import { LOGGER } from './tokens';

/**
 * What every end of a session has in common. Nobody is logged in any more, and of the log, which anybody can open and
 * which names the client, only the reason is left.
 */
export function injectSessionEnd(): (reason: string) => void {
  const store = inject(Store);
  const logger = inject(LOGGER);
  return (reason) => {
    store.dispatch(sessionUpdate({ authResponse: null }));
    store.dispatch(sessionIdentityUpdate({ identityInfo: null }));
    store.dispatch(clearLogs());
    logger.info(reason);
  };
}
