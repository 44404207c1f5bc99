/*
 * Loads the sections of the home screen, stores the choice of a favourite list, clears sections
 * that no longer apply and reports banners to analytics. Loaded sections pass through
 * `addHomeSections`, which is also what triggers the reporting, so a repeated load reports its
 * banners again. Clearing doesn't load anything by itself.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { Store } from '@ngrx/store';
import { map, mergeMap, switchMap, tap } from 'rxjs';
import { resetConnectionUrlToDefault, updateNextConnectionUrl } from '@core/state/actions';
import { selectOnce } from '@core/state/select-once';
import { ANALYTICS } from '@core/tokens';
import { ArrangementService } from '@sdk/arrangement/arrangement-service';
import { type HomeSection, HomeSectionType, SectionTransition } from '@sdk/arrangement/home-sections';
import { injectCommands } from '@sdk/inject-commands';
import { updateCurrentAccount } from '../accounts/actions';
import { answered, commandEffect } from '../effects';
import * as Home from './actions';
import { selectViewer } from './selectors';

export const loadSections$ = commandEffect(Home.loadHomeSections, {
  order: 'newest',
  call: () => {
    const service = injectCommands(ArrangementService);
    const store = inject(Store);
    // The request waits for the viewer to be known, because the sections depend on the account. A
    // guest is a known viewer without an account and asks with a null id.
    return () =>
      store.pipe(
        selectOnce(selectViewer),
        switchMap(({ account }) => service.arrangementHomeSections({ accountId: account?.id ?? null })),
      );
  },
  answer: (homeSections) => Home.addHomeSections({ homeSections }),
  failure: () => Home.watchlistsOrHomeError(),
});

export const setFavourite$ = commandEffect(Home.setFavouriteWatchlist, {
  order: 'newest',
  call: () => {
    const service = injectCommands(ArrangementService);
    return ({ wlId }) =>
      service.arrangementUserWatchlistSetFavourite({ id: wlId }).pipe(answered('The choice of a list'));
  },
  // The answer holds the new section but not its place, so the index is taken from the action that
  // asked for the change.
  answer: (section, { sectionIndex }) => Home.updateHomeSection({ sectionIndex, section }),
  failure: (error) => Home.favouriteNotSaved({ error }),
});

/** They were made for another server or another account. */
export const clearSections$ = createEffect(
  () =>
    inject(Actions).pipe(
      ofType(resetConnectionUrlToDefault, updateNextConnectionUrl, updateCurrentAccount),
      map(() => Home.clearHomeSections()),
    ),
  { functional: true },
);

/**
 * A type without an entry isn't reported. RichRegisterNow is left out on purpose of the lookup:
 * its event depends on the transition and comes from the table below.
 */
const impressions: Partial<Record<HomeSectionType, string>> = {
  [HomeSectionType.Tutorial]: 'home_banner_tutorial_thai',
  [HomeSectionType.Seminar]: 'home_banner_seminar_thai',
  [HomeSectionType.WhatsAppMessenger]: 'home_banner_whatsapp',
  [HomeSectionType.ThaiSeminar1]: 'home_banner_seminar_man_thai',
  [HomeSectionType.ThaiSeminar2]: 'home_banner_seminar_woman_thai',
  [HomeSectionType.RichRegisterNowThai]: 'home_banner_thai_register',
  [HomeSectionType.RichDepositNowThai]: 'home_banner_thai_deposit',
  [HomeSectionType.RichTradeNowThai]: 'home_banner_thai_trade',
  [HomeSectionType.ThaiTutorial]: 'home_banner_tutorial_wealth_thai',
  [HomeSectionType.LineMessenger]: 'home_banner_line',
};
const registerImpressions: Partial<Record<SectionTransition, string>> = {
  [SectionTransition.Register]: 'home_banner_register',
  [SectionTransition.Deposit]: 'home_banner_deposit',
};

/**
 * Type and transition may be null, which can't serve as a key, so both are checked before the
 * lookup. RichRegisterNow with Deposit gives 'home_banner_deposit'; with a transition that has no
 * entry it gives undefined.
 */
function impressionOf({ type, rich }: HomeSection): string | undefined {
  if (type !== HomeSectionType.RichRegisterNow) return type === null ? undefined : impressions[type];
  return rich.transition === null ? undefined : registerImpressions[rich.transition];
}

/**
 * Gives analytics one event for each section that has a name, in the order of the sections. A
 * missing name becomes an empty array, which `flatMap` drops, and a missing `sections` yields no
 * events. Nothing is dispatched, since the stream carries plain names and not actions.
 */
export const logImpressions$ = createEffect(
  () => {
    const analytics = inject(ANALYTICS);
    return inject(Actions).pipe(
      ofType(Home.addHomeSections),
      mergeMap(({ homeSections }) => homeSections.sections?.flatMap((one) => impressionOf(one) ?? []) ?? []),
      tap((event) => void analytics.logEvent(event)),
    );
  },
  { functional: true, dispatch: false },
);
