/*
 * Prints the display price of one instrument from the store, with as many digits as its tick size
 * calls for.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { Store } from '@ngrx/store';
import type { InstrumentFeed } from '@core/state/state';
import { tickSizeDigits } from '@sdk/instruments/tick-size';
import { selectInstrument } from '@store/instruments/selectors';
import { selectDisplayPrice } from '@store/quotes/selectors';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';

/** Follows the price of an instrument whose quotes somebody holds. */
@Component({
  selector: 'kx-instrument-price',
  imports: [DecimalPipe],
  template: `{{ price()() | kxDecimal: digits() }}`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentPriceComponent {
  readonly item = input.required<InstrumentFeed>();
  private readonly store = inject(Store);
  /**
   * A signal within a signal: the outer one chooses the selector again when the item changes, the
   * inner one follows the price. That is why the template calls it twice.
   */
  protected readonly price = computed(() => this.store.selectSignal(selectDisplayPrice(this.item())));
  private readonly instrument = computed(() => this.store.selectSignal(selectInstrument(this.item())));
  /**
   * While the store has no such instrument, tickSizeDigits is given undefined.
   */
  protected readonly digits = computed(() => tickSizeDigits(this.instrument()()?.tickSize));
}
