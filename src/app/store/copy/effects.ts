/*
 * Connects the copy-trading actions with the server: a load action becomes a request, and its
 * answer goes back to the store as one or more actions. Nearly all requests pass through one
 * helper that logs a failure and turns it into the shared error. Server notices about
 * subscriptions take a second path: they update the list and, when the open trader joins or leaves
 * it, his card is asked for again. Services are injected once in the outer functions, and the
 * functions these return run for each trigger.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { type Action, Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import {
  type Observable,
  EMPTY,
  catchError,
  concat,
  filter,
  forkJoin,
  map,
  of,
  switchMap,
  take,
  takeUntil,
  withLatestFrom,
} from 'rxjs';
import { fill } from '@core/codec/record';
import { failureText } from '@core/errors/command-error';
import { logFailure } from '@core/errors/end-on-failure';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { nothingToDo } from '@core/state/actions';
import { FusePipe } from '@core/text/fuse.pipe';
import { LOGGER } from '@core/tokens';
import { ArrangementService } from '@sdk/arrangement/arrangement-service';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import type { CopyTradeSection } from '@sdk/arrangement/copy-trade-sections';
import { ProviderCardPeriod } from '@sdk/arrangement/provider-card';
import { injectCommands } from '@sdk/inject-commands';
import { CopyTradeStatus } from '@sdk/trading/enums';
import { TradingService } from '@sdk/trading/trading-service';
import { selectCurrentAccountId, selectSettledAccountId } from '../accounts/selectors';
import { type Creator, commandEffect, subscribeOnLogin, withNews } from '../effects';
import { DealModel, DealViewType } from '../positions/deal-model';
import * as Copy from './actions';
import { buildPostFiltering, ratingHeader, relabelled } from './rating';
import {
  selectCopyOrigin,
  selectCopyTrader,
  selectCopyTraderId,
  selectRatingFavoritesOnly,
  selectRatingFilter,
  selectRatingSort,
} from './selectors';
import { transformTraderCard } from './trader-card';

export const copySubscriptions$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.copyTrading);

/**
 * Notices for another account are dropped, as they would mix its traders into the list on the
 * screen. Of the rest, only those that bring a section of the subscriptions change anything.
 */
export const copySectionsUpdate$ = createEffect(
  () =>
    injectCommands(ArrangementService)
      .onCopyTradeSectionChange()
      .pipe(
        withLatestFrom(inject(Store).select(selectCurrentAccountId)),
        filter(([change, accountId]) => change.accountId === accountId),
        map(([{ arrangmentType, section }]) =>
          section && arrangmentType === ArrangementType.Subscriptions
            ? Copy.upsertSubscriptions({ order: section.order, section })
            : nothingToDo(),
        ),
      ),
  { functional: true },
);

/**
 * Both lists are needed together: `forkJoin` gives nothing until each has answered, and a failure
 * of either fails the whole load.
 */
export const loadCopyFilters$ = copyRequest(Copy.loadFilterFields, 'load filters', () => {
  const arrangement = injectCommands(ArrangementService);
  const translations = inject(TranslateService);
  return () =>
    forkJoin([
      arrangement.arrangementCopyTradePeriods(),
      arrangement.arrangementCopyTradeRatingFields(),
    ]).pipe(
      map(([periods, fields]) => {
        // `instant` reads the translations loaded at this moment, so the title is fixed in the
        // language of the load. With the title "Period", a period shown as "Week" gets the chip
        // text "Period, Week".
        const title = translations.instant('corp-events.header.period');
        return Copy.addFilterFields({
          periods: new Map(
            periods.map(({ name, localized }) => [
              name ?? '',
              { name: localized ?? '', filterName: `${title}, ${localized}` },
            ]),
          ),
          fields: new Map(fields.map((field) => [field.name ?? '', field])),
        });
      }),
    );
});

/**
 * Chips can exist before the lists that name them, so the arrival of the lists rewrites their
 * texts. This can't loop, because the filter's update doesn't load the lists again.
 */
export const updateCopyRatingFilter$ = createEffect(
  () =>
    inject(Actions).pipe(
      ofType(Copy.addFilterFields),
      withLatestFrom(inject(Store).select(selectRatingFilter)),
      map(([config, entries]) =>
        Copy.updateRatingFiltering({ action: 'upsert', filters: relabelled(entries, config) }),
      ),
    ),
  { functional: true },
);

/**
 * Going back to a list also forgets the trader's page state, so the next trader opened from it
 * starts on the overview without filters.
 */
export const loadCopyTop$ = copyRequest(Copy.loadTop, 'load top', () =>
  sectionsOf(ArrangementType.Top, (sections) => [Copy.addTop({ sections }), Copy.initTraderState({})]),
);

export const loadCopySubscriptions$ = copyRequest(Copy.loadSubscriptions, 'load subscriptions', () =>
  sectionsOf(ArrangementType.Subscriptions, (sections) => [
    Copy.addSubscriptions({ sections }),
    Copy.initTraderState({}),
  ]),
);

export const loadCopyStrategySections$ = copyRequest(Copy.loadStrategy, 'load strategy', () =>
  sectionsOf(ArrangementType.MyStrategy, (sections) => [Copy.addStrategy({ sections })]),
);

export const loadCopyRating$ = copyRequest([Copy.loadRating, Copy.loadFavoritesRating], 'load rating', () => {
  const arrangement = injectCommands(ArrangementService);
  const fuse = inject(FusePipe);
  const store = inject(Store);
  const chosen = store.selectSignal(selectRatingFilter);
  const sort = store.selectSignal(selectRatingSort);
  const favoritesOnly = store.selectSignal(selectRatingFavoritesOnly);
  return ({ accountId }) => {
    // Read once for each request: the header and the later search must use the same chips, even if
    // the client changes them while the answer is on its way.
    const entries = chosen();
    return arrangement
      .arrangementCopyTradeSections({
        accountId,
        arrangmentType: ArrangementType.Rating,
        favoritesOnly: favoritesOnly(),
        header: ratingHeader(entries, sort()),
      })
      .pipe(
        map(({ sections }) => [
          Copy.initTraderState({}),
          Copy.addRating({ sections: buildPostFiltering(sections ?? [], entries, fuse) }),
        ]),
      );
  };
});

/**
 * A subscription may change while the card is being loaded, and the card may then be older than
 * the change. The card is still shown at once, and if there was such news it is asked for again
 * and merged as a renewal, which keeps the periods chosen meanwhile.
 */
export const loadCopyTraderDetails$ = copyRequest(Copy.loadTraderDetails, 'load trader details', () => {
  const ask = traderDetails();
  const current$ = currentAccountId();
  const storedOrigin = inject(Store).selectSignal(selectCopyOrigin);
  const logger = inject(LOGGER);
  const changes$ = inject(Actions).pipe(ofType(Copy.upsertSubscriptions));
  return ({ traderId, accountId: named }) => {
    // Taken when the trigger comes, so both requests for this page name the same origin even if
    // the client goes on to another screen.
    const origin = storedOrigin();
    return (named ? of(named) : current$).pipe(
      switchMap((accountId) => {
        const details$ = ask(traderId, accountId, origin);
        // A failure of this second request meets `logFailure` before the shared error handling,
        // unlike a failure of the first one.
        const renewed$ = details$.pipe(
          logFailure(logger),
          map((info) => Copy.renewTraderDetails({ info })),
        );
        return details$.pipe(
          withNews(changes$),
          switchMap(([info, news]) =>
            concat(of(Copy.addTraderDetails({ info })), news.length ? renewed$ : EMPTY),
          ),
        );
      }),
    );
  };
});

/** The trader's page follows a subscription that is changed on another device. */
export const followCopyTrader$ = commandEffect(Copy.upsertSubscriptions, {
  order: 'together',
  // Runs `together` because notices about different lists are independent, and a newer one mustn't
  // cancel the request that an earlier one started.
  call: () => {
    const ask = traderDetails();
    const shown = inject(Store).selectSignal(selectCopyTrader);
    // the figures in a list may change far more often than who is on it
    const isOnList = new Map<number | null, boolean>();
    // What is remembered concerns one trader only. Without the clearing, the next trader would be
    // judged by whether the former one was on the list.
    inject(Actions)
      .pipe(ofType(Copy.loadTraderDetails))
      .subscribe(() => isOnList.clear());
    return ({ order, section }) => {
      const held = shown();
      if (!held) return EMPTY;
      // The account and the source come from the card itself, so the renewed card describes the
      // same account and origin as the one it replaces.
      const { traderId, source } = held.traderInfo;
      const { accountId, subscriptionStatus } = held.investorInfo;
      // Before the first notice of a list, the status on the card stands in for it. With the
      // status Unset, a notice that contains the trader gives false and then true, so the card is
      // asked for; the next one, with new figures only, gives true twice and asks nothing.
      const wasOn = isOnList.get(order) ?? subscriptionStatus !== CopyTradeStatus.Unset;
      const isOn = !!section.rating?.items?.some((item) => item.accountId === traderId);
      // Noted before the answer comes, so that further notices during the request don't start the
      // same one again.
      isOnList.set(order, isOn);
      return isOn === wasOn ? EMPTY : ask(traderId, accountId, source);
    };
  },
  until: [Copy.loadTraderDetails, Copy.clearTraderDetails],
  answer: (info) => Copy.renewTraderDetails({ info }),
});

/**
 * Deals with the status "trade" show their closing time as the second value, the others their
 * profitability in percent.
 */
export const loadCopyTraderDeals$ = copyRequest(Copy.loadTraderDeals, 'load trader deals', () => {
  const trading = injectCommands(TradingService);
  return ({ req }) =>
    trading.tradingTradesGet(req).pipe(
      map((deals) =>
        Copy.addTraderDeals({
          deals: deals.map(({ backingObject, status }) =>
            new DealModel(backingObject).with({
              secondaryValueViewType:
                status === 'trade' ? DealViewType.CLOSETIME : DealViewType.PROFITABILITYPCT,
            }),
          ),
        }),
      ),
    );
});

/**
 * Requests for different sections run side by side, while a new pick in the same section ends the
 * earlier one. Picking "week" and then "all" for "profit" thus can't end with a late "week" on the
 * screen.
 */
export const updateCopyTraderSectionPeriod$ = copyRequest(
  [Copy.updateTraderPeriod, Copy.updateProviderPeriod],
  'updating section period',
  () => {
    const arrangement = injectCommands(ArrangementService);
    const current$ = currentAccountId();
    // The request subscribes to this stream after its own pick has gone through, so it isn't ended
    // by the pick that started it.
    const picks$ = inject(Actions).pipe(ofType(Copy.updateTraderPeriod, Copy.updateProviderPeriod));
    return ({ type, traderId, sectionName, period }) => {
      // Only the one section is asked for, which is why the first section of the answer is taken;
      // an answer without a named section changes nothing.
      const periods = [fill(ProviderCardPeriod, { section: sectionName, period })];
      const set = type === Copy.updateProviderPeriod.type ? Copy.setProviderSection : Copy.setTraderSection;
      return current$.pipe(
        switchMap((accountId) =>
          arrangement.arrangementCopyTradeProviderCard({ accountId, traderId, periods }),
        ),
        takeUntil(picks$.pipe(filter((pick) => pick.sectionName === sectionName))),
        map(({ providerCard }) => providerCard?.sections?.[0]),
        map((section) => (section?.name ? set({ traderId, section }) : nothingToDo())),
      );
    };
  },
  'together',
);

/** The client's own strategy is a trader's card too. */
export const checkTraderState$ = createEffect(
  () =>
    inject(Actions).pipe(
      ofType(Copy.loadTraderDetails, Copy.loadStrategy),
      map((load) => Copy.checkTraderState({ traderId: 'traderId' in load ? load.traderId : load.accountId })),
    ),
  { functional: true },
);

/**
 * The load of a trader's card or of the client's strategy comes through here. A matching id leaves
 * the state alone, so a reload doesn't throw the client back to the overview.
 */
export const checkFiltersConditions$ = createEffect(
  () =>
    inject(Actions).pipe(
      ofType(Copy.checkTraderState),
      withLatestFrom(inject(Store).select(selectCopyTraderId)),
      map(([{ traderId }, held]) => (traderId === held ? nothingToDo() : Copy.initTraderState({ traderId }))),
    ),
  { functional: true },
);

/** A request whose failure is logged by its subject and becomes the error of all copy screens. */
function copyRequest<Made extends Creator>(
  triggers: Made | readonly Made[],
  subject: string,
  call: () => (trigger: ReturnType<Made>) => Observable<Action | Action[]>,
  order: 'newest' | 'together' = 'newest',
) {
  return commandEffect(triggers, {
    order,
    call: () => {
      const logger = inject(LOGGER);
      const request = call();
      // The failure is caught inside the single request and becomes an ordinary action, so the
      // stream of triggers doesn't end with it and another try is possible.
      return (trigger) =>
        request(trigger).pipe(
          catchError((error: unknown) => {
            logger.error(`Copy error ${subject}: ${failureText(error)}`);
            return of(Copy.copyError({ error }));
          }),
        );
    },
    // The requests already give store actions, one or several, so they are passed on unchanged.
    answer: (actions) => actions,
    reportsFailure: true,
  });
}

/**
 * Has to be called where injection is allowed; the function it returns may run later. An answer
 * without sections becomes an empty list, because the reducer takes absent sections as still
 * loading.
 */
function sectionsOf(
  arrangmentType: ArrangementType,
  answer: (sections: readonly CopyTradeSection[]) => Action[],
) {
  const arrangement = injectCommands(ArrangementService);
  return ({ accountId }: { accountId: number }) =>
    arrangement
      .arrangementCopyTradeSections({ accountId, arrangmentType })
      .pipe(map(({ sections }) => answer(sections ?? [])));
}

/**
 * The origin is compared with undefined and not tested for truth, so a member with the value 0
 * would be sent too; without an origin the field is left out of the request.
 */
function traderDetails() {
  const arrangement = injectCommands(ArrangementService);
  return (traderId: number, accountId: number, origin: ArrangementType | undefined) =>
    arrangement
      .arrangementCopyTradeProviderCard({ accountId, traderId, ...(origin !== undefined && { origin }) })
      .pipe(map((reply) => transformTraderCard(traderId, accountId, origin, reply)));
}

/** Waits while the client moves to another account. */
function currentAccountId() {
  // `take(1)` lets each subscription complete with one account, so a later change of account
  // doesn't repeat the request.
  return inject(Store).select(selectSettledAccountId).pipe(filter(Boolean), take(1));
}
