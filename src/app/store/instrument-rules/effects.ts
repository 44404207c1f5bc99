/*
 * Asks the server for trading rules and turns the answers into store actions. Rules of an account
 * are loaded one by one on request, and for all held instruments together on the logins that
 * `loginsAfterResume` tells of. Both ways pass through `rulesAdded`, which drops the answer when
 * the account changes and turns a failure into an error for each symbol. Default rules take a path
 * of their own, without an account.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { type Action, Store } from '@ngrx/store';
import {
  catchError,
  EMPTY,
  filter,
  map,
  mergeMap,
  type Observable,
  of,
  switchMap,
  takeUntil,
  tap,
} from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { refreshActiveInstrument } from '@core/state/actions';
import { selectOnce } from '@core/state/select-once';
import { LOGGER } from '@core/tokens';
import { AccountsService } from '@sdk/accounts/accounts-service';
import type { InstrumentRule } from '@sdk/accounts/instrument-rule';
import { injectCommands } from '@sdk/inject-commands';
import { changeCurrentAccount } from '../accounts/actions';
import { selectShownAccountId } from '../accounts/selectors';
import { commandEffect, loginsAfterResume } from '../effects';
import { selectInstruments } from '../instruments/selectors';
import {
  addDefaultInstrumentRule,
  addInstrumentRules,
  addInstrumentRulesError,
  loadDefaultInstrumentRule,
  loadInstrumentRule,
} from './actions';

/**
 * `mergeMap` lets requests for several symbols run side by side; with `switchMap` a second symbol
 * would cancel the first.
 */
export const loadInstrumentRule$ = createEffect(
  () => {
    // `inject` works only while the effect is being created, so all that the stream needs later is
    // fetched here.
    const accounts = injectCommands(AccountsService);
    const shownAccountId = accountIdOnce();
    const added = rulesAdded();
    const logger = inject(LOGGER);
    return inject(Actions).pipe(
      ofType(loadInstrumentRule),
      tap(({ symbol }) => logger.debug(`LOAD_INSTRUMENT_RULE for ${symbol}`)),
      mergeMap(({ symbol, accountId }) =>
        (accountId === undefined ? shownAccountId : of(accountId)).pipe(
          switchMap((id) => {
            const rule = accounts.accountGetInstrumentRule({ id, instrument: symbol });
            // An answer without an instrument becomes an empty list: the action still goes out,
            // but it stores no rule and clears no earlier error.
            return added(id, [symbol], rule.pipe(map((one) => (one.instrument ? [one] : []))));
          }),
        ),
      ),
    );
  },
  { functional: true },
);

/** What may be traded can have changed while the app was away. */
export const reloadInstrumentRules$ = createEffect(
  () => {
    const accounts = injectCommands(AccountsService);
    const held = inject(Store).selectSignal(selectInstruments);
    const shownAccountId = accountIdOnce();
    const added = rulesAdded();
    return loginsAfterResume().pipe(
      filter(({ isGuest }) => !isGuest),
      switchMap(() => shownAccountId),
      switchMap((accountId) => {
        // Read at the time of the login, so it includes the instruments added since the effect was
        // created.
        const instruments = [...held().keys()];
        // With nothing held there is nothing to ask for, and the refresh is left out too.
        if (!instruments.length) return EMPTY;
        // The refresh comes after the rules are in the store. It also follows a failed load, since
        // `added` turns the failure into an ordinary action.
        return added(
          accountId,
          instruments,
          accounts.accountGetInstrumentsRule({ accountId, instruments }),
        ).pipe(mergeMap((action) => [action, refreshActiveInstrument()]));
      }),
    );
  },
  { functional: true },
);

/**
 * An id of 0 counts as no account: it becomes null, as a missing one does.
 */
function accountIdOnce(): Observable<number> {
  return inject(Store).pipe(selectOnce((state) => selectShownAccountId(state) || null));
}

/** Dispatches what has been loaded, unless the client has gone over to another account meanwhile. */
function rulesAdded() {
  const logger = inject(LOGGER);
  // A change of account completes the request without an action. Otherwise a late answer would put
  // rules of the old account into the map that the reducer has just emptied.
  const otherAccount = inject(Actions).pipe(ofType(changeCurrentAccount));
  return (
    accountId: number,
    symbols: readonly string[],
    rules: Observable<readonly InstrumentRule[]>,
  ): Observable<Action> =>
    rules.pipe(
      takeUntil(otherAccount),
      map((loaded) => addInstrumentRules({ rules: loaded, accountId })),
      catchError((error: unknown) => {
        // Caught inside the single request, so the effect goes on listening after a failure.
        logger.error(failureText(error));
        // Symbols A and B asked for together on account 7 give two entries, both with account 7.
        const ruleErrors = symbols.map((symbol) => ({ symbol, accountId }));
        return of(addInstrumentRulesError({ ruleErrors }));
      }),
    );
}

export const loadDefaultInstrumentRule$ = commandEffect(loadDefaultInstrumentRule, {
  order: 'together',
  call: () => {
    const accounts = injectCommands(AccountsService);
    const logger = inject(LOGGER);
    return ({ symbol }) => {
      logger.debug(`LOAD_DEFAULT_INSTRUMENT_RULE for ${symbol}`);
      return accounts.accountGetDefaultRule({ instrument: symbol });
    };
  },
  // A rule without an instrument has no symbol to be stored under, so it gives no action.
  answer: (rule) => (rule.instrument ? addDefaultInstrumentRule({ rule }) : undefined),
});
