/*
 * Runs the real reducers and effects against a faked accounts service, to check which account a
 * rule is asked for while a change of account is still under way.
 */
import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideStore, Store } from '@ngrx/store';
import { of, throwError } from 'rxjs';
import { fill } from '@core/codec/record';
import { sessionReducer } from '@core/state/reducers';
import { LOGGER } from '@core/tokens';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { InstrumentRule } from '@sdk/accounts/instrument-rule';
import { AccountStats } from '@sdk/trading/account-stats';
import { changeCurrentAccount, updateCurrentAccount } from '../accounts/actions';
import { accountsReducer } from '../accounts/reducer';
import { runtimeChecks } from '../runtime-checks';
import { loadInstrumentRule } from './actions';
import * as InstrumentRulesEffects from './effects';
import { defaultInstrumentRulesReducer, instrumentRulesReducer } from './reducer';
import { selectInstrumentRule, selectInstrumentRuleInError } from './selectors';

it('loads the rule of the account that the client is moving to', () => {
  // The account id comes back as `minContracts`, so the stored rule shows which account was asked.
  // The symbol GONE fails, to walk the path of an error.
  const rule = ({ id, instrument }: { id: number; instrument: string }) =>
    instrument === 'GONE'
      ? throwError(() => new Error('no rule'))
      : of(fill(InstrumentRule, { instrument, minContracts: id }));
  TestBed.configureTestingModule({
    providers: [
      provideStore(
        {
          session: sessionReducer,
          accounts: accountsReducer,
          instrumentRules: instrumentRulesReducer,
          defaultInstrumentRules: defaultInstrumentRulesReducer,
        },
        { runtimeChecks },
      ),
      provideEffects(InstrumentRulesEffects),
      { provide: AccountsService, useValue: { accountGetInstrumentRule: rule } },
      { provide: LOGGER, useValue: { debug: () => undefined, error: () => undefined } },
    ],
  });
  const store = TestBed.inject(Store);
  const moved = (accountId: number) =>
    store.dispatch(updateCurrentAccount({ stat: fill(AccountStats, { accountId }) }));
  moved(1);
  // Comes before the loads, because this action empties the rules and ends the requests under way.
  store.dispatch(changeCurrentAccount({ accountId: 2 }));
  // No account is named, so the effect has to find account 2 by itself, though the move to it is
  // confirmed only further down.
  store.dispatch(loadInstrumentRule({ symbol: 'EURUSD' }));
  store.dispatch(loadInstrumentRule({ symbol: 'GONE' }));
  moved(2);
  expect(store.selectSignal(selectInstrumentRule({ symbol: 'EURUSD' }))()?.minContracts).toBe(2);
  // The error was stored under `GONE-2`, and the selector builds its key from the current account,
  // which has to be 2 by now.
  expect(store.selectSignal(selectInstrumentRuleInError({ symbol: 'GONE' }))()).toBe(true);
});
