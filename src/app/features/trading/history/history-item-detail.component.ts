/*
 * Shows one trade of the loaded history, picked by the `id` in the route. The trade from the store
 * is turned into the shapes that the money table and the details list of the positions take, so
 * both screens share those components. The header is fed separately by the active instrument, and
 * the figures don't wait for it. When the store holds no trade for the id, a message takes the
 * place of all of it.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, switchMap, tap } from 'rxjs';
import { selectActiveInstrument } from '@core/state/selectors';
import { decimalText } from '@core/text/number-text';
import { selectInstrumentFeedPair } from '@store/feeds/selectors';
import type { HistoryItem } from '@store/history/history-item';
import { selectHistoryItemById } from '@store/history/selectors';
import { loadInstruments } from '@store/instruments/actions';
import { NavigateBackComponent } from '@ui/back/navigate-back.component';
import { PageComponent } from '@ui/page/page.component';
import { historyRoute } from '../common/portfolio-paths';
import {
  type DealDetails,
  DealDetailsComponent,
  unlessZero,
} from '../positions/details/deal-details.component';
import { DealHeaderComponent } from '../positions/details/deal-header.component';
import { type MoneyInfo, MoneyTableComponent } from '../positions/details/money-table.component';

/**
 * The commission goes in as the cost and the swap as the interest. `netProfit` and `accountProfit`
 * are separate figures, the latter being the trade's `profit`, next to the account's currency.
 */
const moneyOf = (trade: HistoryItem): MoneyInfo => ({
  openPrice: trade.openPrice,
  closePrice: trade.closePrice,
  netProfit: trade.netProfit,
  cost: trade.commission,
  interest: trade.swap,
  accountProfit: trade.profit,
  ccy: trade.accountCurrency,
});

/**
 * A missing `profitCR` is written as 0, whereas the take profit and the stop loss go through
 * `unlessZero`, since 0 there is no price level.
 */
const detailsOf = (trade: HistoryItem): DealDetails => ({
  status: trade.status,
  id: trade.id,
  openTime: trade.openTime,
  closeTime: trade.closeTime,
  conversion: decimalText(trade.profitCR ?? 0),
  takeProfit: unlessZero(trade.takeProfit),
  stopLoss: unlessZero(trade.stopLoss),
});

/** A closed trade out of the history that is loaded. */
@Component({
  selector: 'kx-history-item-detail',
  imports: [
    DealDetailsComponent,
    DealHeaderComponent,
    MoneyTableComponent,
    NavigateBackComponent,
    PageComponent,
    TranslatePipe,
  ],
  template: `
    <kx-page plain>
      <kx-navigate-back back [data]="navigateBackModel" />
      @if (shown(); as shown) {
        <div class="-mt-4">
          <div class="min-h-touch">
            @if (activeInstrumentFeed(); as active) {
              <kx-deal-header [deal]="shown.trade" [instrument]="active.instrument" />
            }
          </div>
          <kx-money-table [info]="shown.money" />
          <kx-deal-details [details]="shown.details" />
        </div>
      } @else {
        <p class="m-auto text-center text-balance text-medium">{{ 'history.trade.missing' | translate }}</p>
      }
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HistoryItemDetailComponent {
  /**
   * Has to stay the first field: the initializers below subscribe at once and already use it.
   */
  private readonly store = inject(Store);
  /**
   * Another id in the route drops the selection of the former trade. Each trade that arrives with
   * an instrument also asks for that instrument to be loaded; an id that finds nothing asks for
   * none. The signal is undefined until the store answers.
   */
  private readonly historyItem = toSignal(
    inject(ActivatedRoute).paramMap.pipe(
      switchMap((parameters) => this.store.select(selectHistoryItemById({ id: parameters.get('id') ?? '' }))),
      tap(
        (trade) => trade?.instrument && this.store.dispatch(loadInstruments({ symbols: [trade.instrument] })),
      ),
    ),
  );

  protected readonly navigateBackModel = { text: 'components.app.pathToHistory', defaultRoute: historyRoute };
  /**
   * Bundles the three views of one trade, so that the template tests a single value. Without a
   * trade it stays empty, which leads to the message.
   */
  protected readonly shown = computed(() => {
    const trade = this.historyItem();
    return trade && { trade, money: moneyOf(trade), details: detailsOf(trade) };
  });
  /** The list has made the trade's instrument the active one. */
  protected readonly activeInstrumentFeed = toSignal(
    this.store.select(selectActiveInstrument).pipe(
      filter(Boolean),
      switchMap((instrFeed) => this.store.select(selectInstrumentFeedPair({ instrFeed }))),
    ),
  );
}
