import { ErrorHandler, Injector } from '@angular/core';
import { Router } from '@angular/router';
import { defer, exhaustMap, finalize, type Observable, Subject } from 'rxjs';
import { reportFailure } from '@core/errors/end-on-failure';
import type { InstrumentFeed } from '@core/state/state';
import { defaultModalOptions } from '@ui/modal/modal-options';
import { ChartModalAction } from '../chart/chart-keys';
import { ChartStoreService } from '../chart/chart-store.service';
import { ChartModalService } from '../chart/modals/chart-modal.service';
import { openOrderTicket } from '../instrument/open-order-ticket';
import {
  type InstrumentSearchModalOptions,
  InstrumentSearchModalService,
} from './instrument-search-modal.service';
import { hasFeed } from './search-options';

/**
 * The way from a search over an instrument's chart to the order ticket. Opens when it is subscribed, and ends when
 * the search is closed.
 */
export function showSearchWithChart(
  parent: Injector,
  options: InstrumentSearchModalOptions,
): Observable<unknown> {
  const own = Injector.create({ providers: [ChartModalService, InstrumentSearchModalService], parent });
  const search = own.get(InstrumentSearchModalService);
  const charts = own.get(ChartModalService);
  const chart = own.get(ChartStoreService);
  const router = own.get(Router);
  const errors = own.get(ErrorHandler);

  const openTicket = () => openOrderTicket(router);

  /** The chart lies over the results: closed, it leaves the client where he was. */
  const showChart = (pick: InstrumentFeed) => {
    chart.loadActiveInstrument(pick);
    return charts.showChartModal({
      ...defaultModalOptions,
      backButton: { text: 'instruments.search.results' },
      onModalAction: (action) => {
        if (action === ChartModalAction.CLOSE) charts.closeModal();
        else charts.closeModal(() => search.closeModal(openTicket));
      },
    });
  };

  return defer(() => {
    // on its way while the client types; a failure shows when the chart is wanted
    import('../chart/screen/chart-modal-wrapper.component').catch(() => undefined);
    const picks = new Subject<InstrumentFeed>();
    picks.pipe(exhaustMap((pick) => showChart(pick).pipe(reportFailure(errors)))).subscribe();
    return search
      .showInstrumentSearchModal({
        ...defaultModalOptions,
        ...options,
        onInstrumentViewed: (pick) => {
          if (!hasFeed(pick)) return;
          picks.next(pick);
          options.onInstrumentViewed?.(pick);
        },
      })
      .pipe(finalize(() => picks.complete()));
  });
}
