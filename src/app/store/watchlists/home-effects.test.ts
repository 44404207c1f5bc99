import { TestBed } from '@angular/core/testing';
import { Actions } from '@ngrx/effects';
import { of } from 'rxjs';
import { fill } from '@core/codec/record';
import { ANALYTICS } from '@core/tokens';
import {
  HomeSection,
  HomeSections,
  HomeSectionType,
  RichBlock,
  SectionTransition,
} from '@sdk/arrangement/home-sections';
import { addHomeSections } from './actions';
import { logImpressions$ } from './home-effects';

const { Tutorial, RichRegisterNow, RichTradeNow, PlainList } = HomeSectionType;
const { Register, Deposit, Verify } = SectionTransition;

it('counts each banner that has an event, in their order', () => {
  const section = (type: HomeSectionType, transition?: SectionTransition) =>
    fill(HomeSection, { type, rich: fill(RichBlock, { transition }) });
  // Seven sections make four events. Verify has no event of its own, RichTradeNow has none even
  // with a transition that counts elsewhere, and PlainList has none either. The second Tutorial is
  // counted again.
  const sections = [
    section(Tutorial),
    section(RichRegisterNow, Deposit),
    section(RichRegisterNow, Verify),
    section(RichTradeNow, Register),
    section(PlainList),
    section(RichRegisterNow, Register),
    section(Tutorial),
  ];
  const logEvent = vi.fn();
  TestBed.configureTestingModule({
    providers: [
      { provide: Actions, useValue: of(addHomeSections({ homeSections: fill(HomeSections, { sections }) })) },
      { provide: ANALYTICS, useValue: { logEvent } },
    ],
  });
  // `of` emits synchronously, so the events are logged by the time this returns.
  TestBed.runInInjectionContext(logImpressions$).subscribe();
  // Flattening the arguments of the calls keeps their order.
  expect(logEvent.mock.calls.flat()).toEqual([
    'home_banner_tutorial_thai',
    'home_banner_deposit',
    'home_banner_register',
    'home_banner_tutorial_thai',
  ]);
});
