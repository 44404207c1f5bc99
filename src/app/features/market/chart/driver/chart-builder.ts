/*
 * Sets up an engine chart from the first block of bars and hands it on once it is built. The outer
 * call injects its services, so it needs an injection context; the function it returns serves one
 * source after another with the same handlers. The indicators are taken first, then the engine is
 * awaited, and the setters, the build and the calls after it follow in one synchronous run. Taps
 * on orders and deals come back through a handler that closes the dialogs before it navigates.
 */
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import type { EditTradingObjectHandler, IChart } from '@chart-api';
import { Store } from '@ngrx/store';
import { map, type Observable, switchMap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { selectOnce } from '@core/state/select-once';
import { ANALYTICS } from '@core/tokens';
import { tickSizeDigits } from '@sdk/instruments/tick-size';
import type { ReceivedBlock } from '@store/charts/model';
import {
  selectChartIndicators,
  selectChartSettingsForSymbol,
  selectCrosshairMode,
} from '@store/charts/selectors';
import { selectDealById } from '@store/positions/selectors';
import { chartTypeIndexOf } from '../chart-keys';
import { ChartApiService } from '../engine/chart-api.service';
import { ChartModalService } from '../modals/chart-modal.service';
import type { ChartHistory } from './chart-history';
import type { ChartSource } from './chart-source';
import { corporateEventCards } from './corporate-events';
import { engineSettings } from './engine-settings';

/** Builds the chart of a source with the client's settings, as soon as the engine can. */
export function chartBuilder(
  onZoom: (zoom: { symbol: string; zoomValue: number }) => void,
): (source: ChartSource, block: ReceivedBlock, history: ChartHistory) => Observable<IChart> {
  const api = inject(ChartApiService);
  const store = inject(Store);
  const analytics = inject(ANALYTICS);
  const isCrosshair = store.selectSignal(selectCrosshairMode);
  const editHandler = tradingObjectTaps();
  const onEventShow = corporateEventCards();

  return ({ symbol, instrument }, block, history) => {
    const settings = store.selectSignal(selectChartSettingsForSymbol({ symbol }));
    return store.pipe(
      selectOnce(selectChartIndicators),
      switchMap((indicators) => api.getChartApi().pipe(map((chart) => ({ chart, indicators })))),
      map(({ chart, indicators }) => {
        // Read when the engine has arrived, not when the bars did, so a zoom or type chosen during
        // loading still counts.
        const { zoom, chartType } = settings();
        chart.setSettings(engineSettings(zoom, chartTypeIndexOf(chartType), indicators));
        chart.setSymbol(symbol);
        chart.setDescription(instrument.description ?? '');
        chart.setDataTime(block.time);
        chart.setDataOpen(block.open);
        chart.setDataHigh(block.high);
        chart.setDataLow(block.low);
        chart.setDataClose(block.close);
        chart.setDataVolume(block.volume);
        // Without a tick size the engine gets 1, while the digits come from the instrument's own
        // value: 0.01 gives 2.
        chart.setTickSize(instrument.tickSize ?? 1);
        chart.setDigits(tickSizeDigits(instrument.tickSize));
        chart.setPeriod(block.timeframeMinutes);
        // The same object gave this block and keeps it as its oldest, so the engine's first
        // loadMore asks for the block before it.
        chart.setChartHistoryLoader(history);
        chart.setEditTradingObjectHandler(editHandler);
        chart.setAnalyticsHandler({ onEvent: (name) => void analytics.logClick(name) });
        chart.build();
        // The engine tells just a number. The symbol is bound here, so a zoom that comes to rest
        // after a switch is still kept for its own chart.
        chart.onZoom({ onZoom: (zoomValue) => onZoom({ symbol, zoomValue }) });
        chart.onEventShow({ onEventShow });
        chart.changeChartMode(isCrosshair() ? 'POINTER' : 'NORMAL');
        return chart;
      }),
    );
  };
}

/** The label of an order or a deal leads to its screen. */
function tradingObjectTaps(): EditTradingObjectHandler {
  const store = inject(Store);
  const router = inject(Router);
  const modals = inject(ChartModalService);
  const leaveFor = async (route: string, id: string) => {
    await modals.dismissAll();
    await router.navigate([`/${route}`, id]);
  };
  return {
    onOrderEdit: (id) => void leaveFor(AppRoutes.ORDER, id),
    onDealEdit: (id) => {
      const deal = store.selectSignal(selectDealById({ dealId: id }))();
      // A deal that the store doesn't have leads to AppRoutes.DEAL.
      void leaveFor(deal?.isTandix ? AppRoutes.COPY_DEAL : AppRoutes.DEAL, id);
    },
  };
}
