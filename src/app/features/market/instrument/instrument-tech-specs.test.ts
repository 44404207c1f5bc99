/*
 * Checks `instrumentRuleBySymbol` against the real rule reducers, with an empty object for the
 * aggregator, which this path never calls. One test covers both branches in order: the unknown
 * rule first, then the same symbol once its rule is in the store.
 */
import { TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngrx/store';
import { fill } from '@core/codec/record';
import { InstrumentRule } from '@sdk/accounts/instrument-rule';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { addDefaultInstrumentRule } from '@store/instrument-rules/actions';
import { defaultInstrumentRulesReducer, instrumentRulesReducer } from '@store/instrument-rules/reducer';
import { runtimeChecks } from '@store/runtime-checks';
import { InstrumentTechSpecsService } from './instrument-tech-specs.service';

it('loads a rule that is not known yet, and gives it when it comes', () => {
  TestBed.configureTestingModule({
    providers: [
      provideStore(
        { instrumentRules: instrumentRulesReducer, defaultInstrumentRules: defaultInstrumentRulesReducer },
        { runtimeChecks },
      ),
      { provide: AggregatorService, useValue: {} },
    ],
  });
  const service = TestBed.inject(InstrumentTechSpecsService);
  const store = TestBed.inject(Store);
  // The spy still passes actions on to the store, so the rule dispatched below does reach the
  // reducer.
  const dispatch = vi.spyOn(store, 'dispatch');
  const given: (InstrumentRule | undefined)[] = [];
  service.instrumentRuleBySymbol('A&B').subscribe((rule) => given.push(rule));
  // One load for the account's rule and one for the default.
  expect(dispatch.mock.calls).toHaveLength(2);

  const rule = fill(InstrumentRule, { instrument: 'A&B' });
  store.dispatch(addDefaultInstrumentRule({ rule }));
  // The undefined is what the store held at the time of subscribing.
  expect(given).toEqual([undefined, rule]);

  const ended = vi.fn();
  // Forgets the earlier dispatches, or the last expectation would count them.
  dispatch.mockClear();
  service.instrumentRuleBySymbol('A&B').subscribe({ complete: ended });
  expect(ended).toHaveBeenCalled();
  expect(dispatch).not.toHaveBeenCalled();
});
