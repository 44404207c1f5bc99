/*
 * Frames the form of an order with its header, tabs and charts, and keeps track of which of them
 * is in view. The tab lives in the address: a selection writes the query parameter and
 * selectedSegment reads it back. The state of the chart is a local signal that counts only on the
 * order tab. OrderService isn't provided here, so it is shared with the screen around it, and a
 * failed instrument rule that it reports can be loaded again from here.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { TranslatePipe } from '@ngx-translate/core';
import { OrderViewType } from '@core/order-view-type';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { ErrorComponent, type ErrorModel } from '@ui/status/error.component';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';
import { ChartComponent } from '@features/market';
import { OrderMiniChartWrapperComponent } from '../mini-chart/order-mini-chart-wrapper.component';
import { OrderChartState } from '../order-enums';
import { OrderService, type TradedInstrument } from '../order.service';
import { InstrumentNewsWrapperComponent } from './instrument-news-wrapper.component';
import { InstrumentTechSpecsWrapperComponent } from './instrument-tech-specs-wrapper.component';
import { MarketStatusComponent } from './market-status.component';
import { OrderFormHeaderComponent } from './order-form-header.component';
import { OrderNavigateBackComponent } from './order-navigate-back.component';

/**
 * All that stands around the form of an order: header, tabs and charts. What is marked `side` goes into the header,
 * and `actions` stay in view under the form.
 */
@Component({
  selector: 'kx-order-ticket',
  imports: [
    ChartComponent,
    ErrorComponent,
    IconButtonComponent,
    InstrumentNewsWrapperComponent,
    InstrumentTechSpecsWrapperComponent,
    IonButton,
    IonSegment,
    IonSegmentButton,
    MarketStatusComponent,
    NotificationComponent,
    OrderFormHeaderComponent,
    OrderMiniChartWrapperComponent,
    OrderNavigateBackComponent,
    TranslatePipe,
  ],
  templateUrl: './order-ticket.component.html',
  host: {
    // where little height is left, all of it scrolls, head and button too
    class: 'flex min-h-0 flex-1 flex-col short:overflow-auto',
    '(document:kxback)': 'closeFullChart($event)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderTicketComponent {
  /** What the form is filled with; none before its first price. */
  readonly instrumentFeed = input<TradedInstrument | null>();
  readonly viewOnly = input(false);
  /** The button under the full chart. */
  readonly newPosition = output();

  protected readonly icons = inject(COMMON_ICONS);
  private readonly router = inject(Router);
  private readonly analytics = inject(ANALYTICS);
  private readonly orderService = inject(OrderService);
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap, { requireSync: true });

  protected readonly tabs = OrderViewType;
  protected readonly menu = Object.values(OrderViewType);
  /**
   * An address can hold anything, so the parameter counts only if it equals a known tab. A missing
   * one, or one like `?tab=xyz`, gives the order tab.
   */
  protected readonly selectedSegment = computed(
    () => this.menu.find((tab) => tab === this.query().get('tab')) ?? OrderViewType.ORDER,
  );
  /**
   * Stays MAXIMIZED when another tab is selected, so the full chart is there again on the return
   * to the order tab. What is in view is told by isMaximized.
   */
  protected readonly chartState = signal(OrderChartState.MINIMIZED);
  /** Going back in the history can bring another tab while the chart is open. */
  protected readonly isMaximized = computed(
    () => this.chartState() === OrderChartState.MAXIMIZED && this.selectedSegment() === OrderViewType.ORDER,
  );
  protected readonly active = toSignal(this.orderService.activeInstrumentFeed$);
  protected readonly hasRuleError = toSignal(this.orderService.instrumentRuleInError$);
  protected readonly ruleError: ErrorModel = {
    primaryText: 'error.trading.instrument',
    action: async () => this.loadRule(),
  };
  /** An order that is there already can be cancelled all the same. */
  protected readonly ruleNotice: NotificationModel = {
    severity: 'error',
    text: 'error.trading.instrument',
    actions: [{ actionText: 'utils.tryagain', action: () => this.loadRule() }],
  };

  /**
   * Goes by what is in view, not by the signal alone: with MAXIMIZED set but the news tab
   * selected, the result is MAXIMIZED and not the opposite.
   */
  chartToggle(): void {
    this.chartState.set(this.isMaximized() ? OrderChartState.MINIMIZED : OrderChartState.MAXIMIZED);
  }

  /**
   * Claims the `kxback` event through preventDefault() only while the full chart is in view;
   * otherwise the event is left untouched.
   */
  protected closeFullChart(back: Event): void {
    if (!this.isMaximized()) return;
    back.preventDefault();
    this.chartToggle();
  }

  /**
   * Reads the active instrument at the moment of the call, so a retry loads the rule of the one
   * that is active by then. Without a symbol nothing happens.
   */
  private loadRule(): void {
    const instrument = this.active()?.instrument;
    if (instrument?.symbol) this.orderService.loadInstrumentRule(instrument.symbol);
  }

  /**
   * Doesn't set the tab itself: selectedSegment follows once the address has changed. Without
   * replaceUrl each selection is an entry in the history, which is how going back brings the
   * former tab.
   */
  protected onSegmentChange(tab: unknown): void {
    if (tab === OrderViewType.NEWS) void this.analytics.logClick('news');
    void this.router.navigate([], { queryParams: { tab }, queryParamsHandling: 'merge' });
  }
}
