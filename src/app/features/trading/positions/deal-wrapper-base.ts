import { DestroyRef, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { createSelector, Store } from '@ngrx/store';
import {
  asapScheduler,
  distinctUntilChanged,
  filter,
  ignoreElements,
  map,
  merge,
  type Observable,
  startWith,
  subscribeOn,
  switchMap,
  tap,
} from 'rxjs';
import { ConnectionStatus } from '@core/state/connection-status';
import { selectConnectionStatus } from '@core/state/selectors';
import type { Instrument } from '@sdk/instruments/instrument';
import { loadInstrumentRule } from '@store/instrument-rules/actions';
import { loadInstruments } from '@store/instruments/actions';
import { loadDealById, unloadSingleDeal, updateDeal } from '@store/positions/actions';
import type { DealModel } from '@store/positions/deal-model';
import {
  selectDealById,
  selectDealInstrument,
  selectMissingDeal,
  selectPositionsError,
  selectSingleDeal,
} from '@store/positions/selectors';
import { retrying } from '@ui/status/error.component';
import type { NotificationModel } from '@ui/status/notification.component';
import { activateInstrumentOf } from '../common/activate-instrument';
import { notFound } from '../common/not-found';

export interface DealAndInstrument {
  readonly deal: DealModel;
  readonly instrument: Instrument;
}

/**
 * Base of a screen whose address names a position by `id`. It makes that the store's single deal, whose prices the
 * store follows by itself, and fetches it again after every reconnection.
 */
export abstract class DealWrapperBase {
  protected readonly store = inject(Store);
  private readonly route = inject(ActivatedRoute);
  private shown?: DealModel;

  /** Absent until both are there. They stay while the store is without them, and with them what was typed. */
  protected readonly dia = toSignal(
    this.route.paramMap.pipe(
      // once the screen that extends this has been made
      subscribeOn(asapScheduler),
      map((parameters) => parameters.get('id') ?? ''),
      distinctUntilChanged(),
      switchMap((dealId) => this.follow(dealId).pipe(startWith(undefined))),
    ),
  );
  private readonly missing = this.store.selectSignal(selectMissingDeal);
  private readonly hasLoadFailed = this.store.selectSignal(selectPositionsError);
  private readonly held = this.store.selectSignal(selectSingleDeal);
  /** Says nothing of a position that has come: the failure may be that of the list. */
  protected readonly loadError = computed(() => this.hasLoadFailed() && !(this.dia() && this.held()));
  /** In place of a position that can't be had. */
  protected readonly loadFailure = computed(() =>
    this.missing() ? notFound('positions.not-found') : retrying(() => this.retry()),
  );
  /** Above one that is shown already, and is the client's to close whatever fails. */
  protected readonly loadNotice: NotificationModel = {
    severity: 'error',
    header: 'components.main.unxpectedErr.main',
    text: 'components.main.unxpectedErr.secondary',
    actions: [{ actionText: 'utils.tryagain', action: () => this.retry() }],
  };

  constructor() {
    inject(DestroyRef).onDestroy(() => {
      if (this.shown) this.store.dispatch(unloadSingleDeal({ deal: this.shown }));
    });
  }

  /** Whether the position can't be changed when the screen opens. A reconnection keeps what the client made of it. */
  protected abstract isProtectedOnEntry(deal: DealModel): boolean;

  private retry(): void {
    this.store.dispatch(loadDealById({ dealId: this.route.snapshot.paramMap.get('id') ?? '' }));
  }

  private follow(dealId: string): Observable<DealAndInstrument> {
    const selectDeal = selectDealById({ dealId });
    const selectIsMissing = createSelector(
      selectConnectionStatus,
      selectDeal,
      (status, deal) => status === ConnectionStatus.Ready && !deal,
    );
    const selectBoth = createSelector(
      selectDeal,
      selectDealInstrument({ dealId }),
      (deal, instrument) => deal && instrument && { deal, instrument },
    );
    const fetches = this.store.select(selectIsMissing).pipe(
      filter(Boolean),
      tap(() => this.store.dispatch(loadDealById({ dealId }))),
    );
    const arrivals = this.store.select(selectDeal).pipe(
      distinctUntilChanged((before, now) => !before === !now),
      filter(Boolean),
      tap((deal) => this.take(deal)),
    );
    return merge(
      merge(fetches, arrivals).pipe(ignoreElements()),
      this.store.select(selectBoth).pipe(
        filter(Boolean),
        tap(({ deal }) => (this.shown = deal)),
      ),
    );
  }

  private take(deal: DealModel): void {
    const symbol = deal.instrument ?? '';
    const editProtected =
      this.shown?.id === deal.id ? this.shown.editProtected : this.isProtectedOnEntry(deal);
    this.shown = deal.with({ editProtected });
    const actions = [
      loadInstruments({ symbols: [symbol] }),
      ...(deal.status === 'open' ? [loadInstrumentRule({ symbol, accountId: deal.accountId ?? 0 })] : []),
      updateDeal({ deal, props: { editProtected } }),
      activateInstrumentOf(deal),
    ];
    for (const action of actions) this.store.dispatch(action);
  }
}
