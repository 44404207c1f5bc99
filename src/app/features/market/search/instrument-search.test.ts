/*
 * Runs the search component against the real search and feed reducers, with the modal service and
 * the chart engine stubbed. Tests fill the store by actions, wait for the fixture to settle and
 * then read the DOM or click in it. A separate test at the end covers injectInstrumentSwitch,
 * which needs neither the store nor a fixture.
 */
import { ErrorHandler } from '@angular/core';
import { type ComponentFixture, TestBed } from '@angular/core/testing';
import { provideStore, Store } from '@ngrx/store';
import { provideTranslateService } from '@ngx-translate/core';
import { EMPTY, Subject, throwError } from 'rxjs';
import { fill } from '@core/codec/record';
import { Feed } from '@sdk/aggregator/feeds';
import { InstrumentBrief } from '@sdk/instruments/instrument';
import { selectIsCashAccount } from '@store/accounts/selectors';
import { addFeedsAndDatasources } from '@store/feeds/actions';
import { aggregatorReducer } from '@store/feeds/reducer';
import { runtimeChecks } from '@store/runtime-checks';
import { addPopularInstruments, addSearchHistory, setSelected } from '@store/search/actions';
import { instrumentSearchReducer } from '@store/search/reducer';
import { ModalService } from '@ui/modal/modal.service';
import { ChartApiService } from '../chart/engine/chart-api.service';
import { InstrumentSearchModalService } from './instrument-search-modal.service';
import { InstrumentSearchComponent } from './instrument-search.component';
import { injectInstrumentSwitch } from './instrument-switch';
import type { InstrumentPick } from './search-options';

/**
 * One instrument for each character: 'AB' gives A and B. The default feed 1 is the one that the
 * setup makes known to the store.
 */
const instruments = (symbols: string, feedIds = [1]) =>
  [...symbols].map((symbol) => fill(InstrumentBrief, { symbol, feedIds }));

describe('the search for instruments', () => {
  let fixture: ComponentFixture<InstrumentSearchComponent>;
  let store: Store;
  // Queries afresh at each call, so call it after the view has settled; elements found earlier may
  // be stale.
  const find = (selector: string) => [
    ...(fixture.nativeElement as HTMLElement).querySelectorAll<HTMLElement>(selector),
  ];

  beforeEach(() => {
    // Overrides the selector's result, so no accounts state is needed. False makes the component
    // show the margin list.
    selectIsCashAccount.setResult(false);
    TestBed.configureTestingModule({
      providers: [
        provideStore(
          { instrumentSearchState: instrumentSearchReducer, aggregatorData: aggregatorReducer },
          { runtimeChecks },
        ),
        provideTranslateService(),
        { provide: ModalService, useValue: {} },
        { provide: ChartApiService, useValue: { loadEngine: () => undefined } },
      ],
    });
    store = TestBed.inject(Store);
    // Feed 1 is the only known feed. A row on any other feed ends up without a feed id.
    store.dispatch(addFeedsAndDatasources({ feeds: [fill(Feed, { id: 1 })], datasources: [] }));
    fixture = TestBed.createComponent(InstrumentSearchComponent);
  });
  // The selector is shared by the whole module, so a forced result would leak into later tests if
  // it weren't cleared.
  afterEach(() => selectIsCashAccount.clearResult());

  it('deals the popular instruments out to two columns, a row for each feed', async () => {
    // C has two feeds and so takes two rows: A, B, C, C, D, E, F, G. Dealt out in turn, the first
    // six give A, C, D and B, C, E; F and G don't appear. X, Y and Z belong to the cash list and
    // must not show.
    const margin = [...instruments('AB'), ...instruments('C', [1, 2]), ...instruments('DEFG')];
    store.dispatch(addPopularInstruments({ results: { cash: instruments('XYZ'), margin } }));
    await fixture.whenStable();
    expect(find('section ul').map((column) => column.textContent.replace(/\s/g, ''))).toEqual(['ACD', 'BCE']);
  });

  it('tells its opener what to put on his list and what to take away', async () => {
    const told: [string, InstrumentPick][] = [];
    // The names are those of the component's inputs. Each gets its own subject, but all write to
    // one array, so the order across the relays is checked too.
    for (const name of ['instrumentSelected', 'instrumentRemoved', 'instrumentViewed']) {
      const relay = new Subject<InstrumentPick>();
      relay.subscribe((pick) => told.push([name, pick]));
      fixture.componentRef.setInput(name, relay);
    }
    // Replaces the default options whole, which leaves the popular lists off and only the history
    // rows to be found.
    fixture.componentRef.setInput('opts', {
      defaultViewEnabled: true,
      historyViewEnabled: true,
      actionsEnabled: true,
      removeLabel: 'My list',
    });
    // B is on feed 9, which the store doesn't know, so its picks carry an undefined feedId.
    store.dispatch(addSearchHistory({ results: [...instruments('A'), ...instruments('B', [9])] }));
    // Marks A on feed 1 as selected, so its button removes while the one of B adds.
    store.dispatch(setSelected({ items: [{ instrument: 'A', feedId: 1 }] }));
    await fixture.whenStable();
    const [a, b] = find('kx-instrument-search-row');
    expect(a!.textContent).toContain('My list');
    // Buttons are clicked in document order: in each row first the one that views, then the one
    // that acts.
    for (const row of [a!, b!]) row.querySelectorAll('button').forEach((button) => button.click());
    expect(told).toEqual([
      ['instrumentViewed', { symbol: 'A', feedId: 1 }],
      ['instrumentRemoved', { symbol: 'A', feedId: 1 }],
      ['instrumentViewed', { symbol: 'B', feedId: undefined }],
      ['instrumentSelected', { symbol: 'B', feedId: undefined }],
    ]);
  });
});

it('the search opens at the next tap when it could not be loaded', () => {
  // The first call fails, and later ones fall back to EMPTY, which completes at once.
  const showInstrumentSearchModal = vi
    .fn(() => EMPTY)
    .mockReturnValueOnce(throwError(() => new Error('no script')));
  TestBed.configureTestingModule({
    providers: [
      { provide: InstrumentSearchModalService, useValue: { showInstrumentSearchModal } },
      { provide: ErrorHandler, useValue: { handleError: () => undefined } },
    ],
  });
  // The function injects services and ties its stream to a destroy scope, so it must be called in
  // an injection context.
  const open = TestBed.runInInjectionContext(() => injectInstrumentSwitch(() => undefined));
  open();
  open();
  // If the first failure had ended the stream of taps, the second tap would go unheard and the
  // count would stay at 1.
  expect(showInstrumentSearchModal).toHaveBeenCalledTimes(2);
});
