/*
 * Draws a small price chart with a row of period chips under it. A change of symbol, a renewed
 * connection or a click on a chip requests the history again. That history is marked up, the live
 * price goes on its end, and the result passes to the chart component as plain numbers. The chosen
 * period lives in a signal of `OrderService`, so it is shared with whatever else uses the same
 * service instance.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { combineLatest, filter, startWith, Subject, switchMap } from 'rxjs';
import { MiniChartPeriod } from '@sdk/charts/prices';
import type { Instrument } from '@sdk/instruments/instrument';
import { tickSizeDigits } from '@sdk/instruments/tick-size';
import { markedBids } from '@store/charts/model';
import { ChipsFilterComponent } from '@ui/chips-filter/chips-filter.component';
import { OrderService } from '../order.service';
import { OrderMiniChartComponent } from './order-mini-chart.component';

const periods = [
  ['1D', MiniChartPeriod.Day1],
  ['1W', MiniChartPeriod.Week1],
  ['1M', MiniChartPeriod.Month1],
  ['3M', MiniChartPeriod.Month3],
  ['1Y', MiniChartPeriod.Year1],
] as const;

/** The recent prices of an instrument up to the live one, over a period to choose. */
@Component({
  selector: 'kx-order-mini-chart-wrapper',
  imports: [ChipsFilterComponent, OrderMiniChartComponent],
  template: `
    <kx-order-mini-chart
      class="h-[var(--mini-chart-height,11rem)]"
      [points]="points()"
      [precision]="precision()"
    />
    <kx-chips-filter
      class="overflow-x-auto px-4 pt-2 pb-1 [--chips-filter-wrap:nowrap] [scrollbar-width:none]"
      [filters]="chartIntervals()"
      (filterSelected)="onFilterChanged($event.value)"
    />
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OrderMiniChartWrapperComponent {
  readonly instrument = input<Instrument>();

  private readonly orderService = inject(OrderService);
  private readonly period = this.orderService.miniChartTimeframe;
  private readonly choices = new Subject<void>();

  /**
   * Follows the symbol rather than the instrument, so a new object for the same instrument doesn't
   * fetch the line again.
   */
  private readonly history = toSignal(
    toObservable(computed(() => this.instrument()?.symbol)).pipe(
      filter(Boolean),
      switchMap((symbol, index) => {
        // The index is 0 for the first symbol, which keeps the period the service already holds.
        // Each later symbol goes back to one month, set before the request below reads it.
        if (index > 0) this.period.set(MiniChartPeriod.Month1);
        // `combineLatest` waits for a value from both sides; without the `startWith(null)` no line
        // would load until a chip was clicked.
        return combineLatest([this.orderService.connectionReady$, this.choices.pipe(startWith(null))]).pipe(
          switchMap(() => this.orderService.getMiniChartPoints(symbol, this.period())),
          // the line of another instrument must not end in this one's price
          startWith(undefined),
        );
      }),
    ),
  );
  private readonly livePrice = toSignal(this.orderService.activeInstrumentLastPrice$);
  private readonly markup = toSignal(this.orderService.activeInstrumentMarkup$, { initialValue: 0 });
  /** The live price has the markup too. */
  private readonly past = computed(() => {
    // Kept apart from `points`, so a new live price only copies the finished line and doesn't mark
    // up the whole history again.
    const history = this.history();
    return history && markedBids(history, this.markup(), this.precision());
  });

  protected readonly points = computed(() => {
    const [past, price] = [this.past(), this.livePrice()];
    if (!past) return [];
    // With a past of 1.1 and 1.2, a price of 1.3 gives three points; a price of 0, or none yet,
    // leaves the two.
    return price && price > 0 ? [...past, price] : past;
  });
  protected readonly precision = computed(() => tickSizeDigits(this.instrument()?.tickSize));
  protected readonly chartIntervals = computed(() =>
    periods.map(([name, value]) => {
      const text = `orders.timefilters.${name}`;
      return { id: text, text, value, static: true, selected: value === this.period() };
    }),
  );

  protected onFilterChanged(period: MiniChartPeriod): void {
    // Set before `choices` emits: the request reads the period at that moment, and would otherwise
    // ask for the previous one.
    this.period.set(period);
    this.choices.next();
  }
}
