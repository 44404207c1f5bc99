/*
 * Moves watchlists between the server and the store: actions and notifications come in, commands
 * go out, and their answers return as further actions. A load ends in `setWatchlists`, which
 * starts two choices of a current list. A choice moves the subscription, and a turn from one list
 * to another loads the lists again. The functions given as `call` inject what they need first,
 * while an injection context exists, and return the function that handles an action later.
 */
import { inject } from '@angular/core';
import { Actions, createEffect, ofType } from '@ngrx/effects';
import { routerNavigatedAction } from '@ngrx/router-store';
import { createSelector, type Selector, Store } from '@ngrx/store';
import { filter, forkJoin, map, pairwise, switchMap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { fromHexString } from '@core/codec/instance-ids';
import { isAbsence } from '@core/errors/command-error';
import { SUBSCRIBED_AFTER_LOGIN } from '@core/network/message-ids';
import { pathOf } from '@core/path-of';
import { nothingToDo } from '@core/state/actions';
import { CoreStoreService } from '@core/state/core-store.service';
import { selectOnce } from '@core/state/select-once';
import { injectCommands } from '@sdk/inject-commands';
import { InstrumentService } from '@sdk/instruments/instrument-service';
import type { Watchlist } from '@sdk/instruments/watchlist';
import { UpdateType } from '@sdk/trading/enums';
import {
  answered,
  commandEffect,
  type Creator,
  loginsAfterResume,
  newConnections,
  notificationEffect,
  subscribeOnLogin,
  withNews,
} from '../effects';
import * as Watchlists from './actions';
import { idOf } from './lists';
import { pushedWatchlist, visibilitiesFor, visibleWatchlist, withLaterChanges } from './model';
import {
  selectChosenWatchlistId,
  selectCurrentWatchlist,
  selectEffectiveWatchlist,
  selectLoadedWatchlists,
  selectViewer,
  selectWatchlists,
} from './selectors';

/**
 * A pick may find no list; the effect then still has an action to give, one that changes nothing.
 */
const choose = (list: Watchlist | undefined) =>
  list ? Watchlists.selectWatchlistId({ wlId: idOf(list) }) : nothingToDo();

export const loadWatchlists$ = commandEffect(Watchlists.loadWatchlists, {
  order: 'newest',
  call: () => {
    const service = injectCommands(InstrumentService);
    const store = inject(Store);
    const held = store.selectSignal(selectWatchlists);
    // Changes pushed during the load, for the case that the state holds no lists to put them in.
    // Deletions are left out because `withLaterChanges` adds a user list that the answer lacks,
    // which would bring a deleted one back.
    const notices = inject(Actions).pipe(
      ofType(Watchlists.updateWatchlist),
      map(({ watchlist }) => watchlist),
      filter(({ updateType }) => updateType !== UpdateType.UPD_DELETE),
    );
    return () => {
      // Has to be read before the requests go out: what differs between this and `now` is taken
      // for a change made while they ran.
      const before = held();
      return forkJoin({
        userLists: service.instrumentGetUserWatchlists(),
        systemLists: store.pipe(
          selectOnce(selectViewer),
          switchMap(({ account }) =>
            service.instrumentGetWatchlists({ visibilities: visibilitiesFor(account?.marginMethod) }),
          ),
        ),
      }).pipe(
        withNews(notices),
        map(([loaded, news]) => {
          // If the lists were unloaded during the load, `now` is null and `before` must not be
          // passed on: its lists would all count as removed and be dropped from the answer. The
          // pushed lists then stand in for the state.
          const now = held();
          // the state keeps no single list while it holds none
          return withLaterChanges(
            loaded,
            now && before,
            now ?? new Map(news.map((list) => [idOf(list), list])),
          );
        }),
      );
    };
  },
  answer: Watchlists.setWatchlists,
  failure: () => Watchlists.watchlistsOrHomeError(),
});

export const reloadAfterResume$ = createEffect(
  () => loginsAfterResume().pipe(map(() => Watchlists.loadWatchlists())),
  { functional: true },
);

/** The state holds a change that the server hasn't taken: whoever is to make it again sees the list without it. */
export const reloadAfterRefusal$ = createEffect(
  () =>
    inject(Actions).pipe(
      ofType(Watchlists.watchlistNotSaved, Watchlists.watchlistGone),
      map(() => Watchlists.loadWatchlists()),
    ),
  { functional: true },
);

/** After each of these actions, makes a list the current one as soon as the state has what that takes. */
const chooseAfter = <Made extends Creator, Known>(
  trigger: Made,
  selector: Selector<object, Known>,
  pick: (known: NonNullable<Known>, action: ReturnType<Made>) => Watchlist | undefined,
) =>
  commandEffect(trigger, {
    order: 'newest',
    call: () => {
      const store = inject(Store);
      return () => store.pipe(selectOnce(selector));
    },
    answer: (known, action) => choose(pick(known, action)),
  });

/**
 * Takes no account into consideration by itself: the selector decides between the list shown
 * before, the stored one and the default.
 */
export const pickWatchlist$ = chooseAfter(Watchlists.setWatchlists, selectEffectiveWatchlist, (list) => list);

/**
 * Started by the same action as the pick above, but waits for an account too, so a guest's choice
 * stays as it is. A current list that the account may see is chosen again unchanged; a margin list
 * shown to a cash account gives way to its cash twin, the default or the first visible list.
 */
export const keepWatchlistVisible$ = chooseAfter(
  Watchlists.setWatchlists,
  createSelector(
    selectViewer,
    selectLoadedWatchlists,
    selectCurrentWatchlist,
    (viewer, lists, current) =>
      viewer?.account && lists && current && { account: viewer.account, lists, current },
  ),
  ({ account, lists, current }) => visibleWatchlist(lists, account.marginMethod, current),
);

export const choosePushedWatchlist$ = chooseAfter(
  Watchlists.selectWatchlistOnPush,
  selectLoadedWatchlists,
  (lists, { wlId }) => pushedWatchlist(lists, wlId),
);

/**
 * The server tells of changes to one list alone. That is asked for before the lists are loaded, and a list that the
 * client turns to later is loaded again: what has changed in it until then was never told.
 */
export const followCurrentWatchlist$ = commandEffect(
  [
    Watchlists.loadWatchlists,
    Watchlists.selectWatchlistFromStorage,
    Watchlists.selectWatchlistId,
    Watchlists.unloadWatchlists,
  ],
  {
    order: 'together',
    call: () => {
      const service = injectCommands(InstrumentService);
      // Reducers run before effects, so this signal already shows the outcome of the action being
      // handled.
      const chosen = inject(Store).selectSignal(selectChosenWatchlistId);
      // Shared by the handling of all four actions, to compare the list asked for last with the
      // one chosen now.
      let followed: string | null = null;
      return ({ type }) => {
        // Unloading empties the subscription, whatever id is still chosen.
        const wlId = type === Watchlists.unloadWatchlists.type ? null : chosen();
        // From none to A is no turn, from A to B is one. The load that a turn causes comes back
        // here with B chosen and B followed, which is no turn, so the loading doesn't go round in
        // circles.
        const isTurn = !!wlId && !!followed && wlId !== followed;
        followed = wlId;
        return service
          .instrumentWatchlistsSubscribe({ watchlists: wlId ? [fromHexString(wlId)] : [] })
          .pipe(map(() => isTurn));
      };
    },
    answer: (isTurn) => (isTurn ? Watchlists.loadWatchlists() : undefined),
  },
);

export const subscribeWatchlists$ = subscribeOnLogin(...SUBSCRIBED_AFTER_LOGIN.watchlists);
/**
 * A load under way listens to the same action, so a change told here isn't overwritten by an older
 * answer.
 */
export const watchlistChanged$ = notificationEffect(
  () => injectCommands(InstrumentService).onInstrumentWatchlistChanged(),
  (watchlist) => Watchlists.updateWatchlist({ watchlist }),
);

export const unloadWithConnection$ = createEffect(
  () => newConnections().pipe(map(() => Watchlists.unloadWatchlists())),
  { functional: true },
);

/**
 * Pairs each navigation with the one before it, so the first gives nothing. Going from one
 * watchlist page to another is true and true and keeps the lists; true followed by false unloads
 * them.
 */
export const unloadOnLeaving$ = createEffect(
  () =>
    inject(Actions).pipe(
      ofType(routerNavigatedAction),
      // a query may name the watchlists as the place that the client came from
      map(({ payload }) => pathOf(payload.event.urlAfterRedirects).includes(AppRoutes.WATCHLISTS)),
      pairwise(),
      filter(([wasThere, isThere]) => wasThere && !isThere),
      map(() => Watchlists.unloadWatchlists()),
    ),
  { functional: true },
);

/**
 * Both outcomes load the lists again through `reloadAfterRefusal$`; two actions keep a missing
 * list apart from a refused change.
 */
const failure = (error: unknown) =>
  isAbsence(error) ? Watchlists.watchlistGone() : Watchlists.watchlistNotSaved();

/**
 * Sends the current list as a whole, so several edits made before one `applyWatchlistChanges` go
 * out together.
 */
export const applyChanges$ = commandEffect(Watchlists.applyWatchlistChanges, {
  order: 'newest',
  call: () => {
    const service = injectCommands(InstrumentService);
    const store = inject(Store);
    return () =>
      store.pipe(
        selectOnce(selectCurrentWatchlist),
        switchMap((list) => service.instrumentUserWatchlistUpdate(list)),
        answered('The change of a watchlist'),
      );
  },
  answer: () => Watchlists.watchlistSaved(),
  failure,
});

/**
 * The answer gives two actions in this order: the created list is appended, then chosen by the id
 * that came back with it.
 */
export const createWatchlist$ = commandEffect(Watchlists.createWatchlist, {
  order: 'newest',
  call: () => {
    const service = injectCommands(InstrumentService);
    const { onceReady$ } = inject(CoreStoreService);
    return ({ watchlist }) =>
      onceReady$.pipe(
        switchMap(() => service.instrumentUserWatchlistCreate(watchlist)),
        answered('A new watchlist'),
      );
  },
  answer: (watchlist) => [Watchlists.appendWatchlist({ watchlist }), choose(watchlist)],
  failure,
});

export const removeWatchlist$ = commandEffect(Watchlists.removeWatchlist, {
  order: 'together',
  call: () => {
    const service = injectCommands(InstrumentService);
    const store = inject(Store);
    // Read when the server has answered, not when the removal was asked for, so a list chosen in
    // between is respected. With A, B and C held, removing the current A chooses B, while removing
    // C leaves A current. If no other list is left, `choose` gets undefined.
    const current = store.selectSignal(selectCurrentWatchlist);
    const lists = store.selectSignal(selectWatchlists);
    return ({ wlId }) =>
      service.instrumentUserWatchlistDrop({ id: fromHexString(wlId) }).pipe(
        answered('The removal of a watchlist'),
        filter(() => !current() || idOf(current()) === wlId),
        map(() => [...(lists()?.values() ?? [])].find((list) => idOf(list) !== wlId)),
      );
  },
  answer: choose,
  failure,
});
