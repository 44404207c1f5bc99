/*
 * Takes the feed of one instrument, selects its prices and source error from the store, and
 * derives the caption and figures that the template shows. All of these are computed signals, so a
 * new feed moves the whole row to the other instrument.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { type Selector, Store } from '@ngrx/store';
import type { InstrumentFeed } from '@core/state/state';
import { selectQuoteDatasourceError, selectRowPrices } from '@store/quotes/selectors';
import { captionOf } from '@ui/instrument/instrument-caption';
import { InstrumentInfoComponent } from '@ui/instrument/instrument-info.component';
import { rowFigures } from './quote-row';

/** A row of a watchlist. It selects its own prices, so that a tick draws no other row. */
@Component({
  selector: 'kx-watchlist-item',
  imports: [InstrumentInfoComponent],
  templateUrl: './watchlist-item.component.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WatchlistItemComponent {
  readonly symbolFeed = input.required<InstrumentFeed>();
  private readonly store = inject(Store);

  protected readonly hasNoSource = this.select(selectQuoteDatasourceError);
  private readonly prices = this.select(selectRowPrices);
  /**
   * A step of its own: as long as new prices carry the same instrument object, the caption isn't
   * computed again.
   */
  private readonly instrument = computed(() => this.prices()?.instrument);
  protected readonly caption = computed(() => {
    const instrument = this.instrument();
    return instrument && captionOf(instrument);
  });
  protected readonly figures = computed(() => {
    const prices = this.prices();
    return prices && rowFigures(prices.quote, prices.trade, prices.instrument.volumeDecimals);
  });

  /**
   * The inner computed builds a selector only when the feed changes, and the outer one follows its
   * value. Both are lazy, so the required input isn't read while the fields are being set up, when
   * it has no value yet.
   */
  private select<Value>(selectorFor: (item: InstrumentFeed) => Selector<object, Value>) {
    const selected = computed(() => this.store.selectSignal(selectorFor(this.symbolFeed())));
    return computed(() => selected()());
  }
}
