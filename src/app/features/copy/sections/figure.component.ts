/*
 * Turns a decimal and its rating header into a short text and a colour class. The unit is looked
 * up by the header's field, and the colour is read off the finished text, so tone depends on text.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import type { Decimal } from '@core/codec/decimals';
import { decimalText } from '@core/text/number-text';
import type { RatingHeader } from '@sdk/arrangement/copy-trade-sections';

const DOLLARS = '\u00a0$';
/**
 * Partial, since any field name may be asked for; one that isn't listed gets no unit.
 */
const units: Partial<Record<string, string>> = {
  profit_percent: '%',
  dd_max: '%',
  profit_money: DOLLARS,
  profit_usd: DOLLARS,
  balance_usd: DOLLARS,
  portfolio_usd: DOLLARS,
};

/** A figure of a rating, with the server's digits and its header's unit, coloured by its sign. */
@Component({
  selector: 'kx-rating-figure',
  template: `{{ text() }}`,
  host: { class: 'whitespace-nowrap tabular-nums', '[class]': 'tone()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FigureComponent {
  readonly value = input.required<Decimal | null>();
  readonly header = input.required<RatingHeader | null>();
  readonly isSigned = input(false);
  /** Muted, unless its header asks for colour. */
  readonly isMinor = input(false);

  /**
   * Only a value above zero gets a plus, and only if isSigned is set. If decimalText gives '12.5'
   * for a profit_percent figure, the result is '+12.5%'. A null value gives an empty text.
   */
  protected readonly text = computed(() => {
    const figure = this.value();
    if (!figure) return '';
    return `${this.isSigned() && figure.value > 0 ? '+' : ''}${decimalText(figure)}${units[this.header()?.field ?? ''] ?? ''}`;
  });

  protected readonly tone = computed(() => {
    const header = this.header();
    if (this.isMinor() && !header?.highlighted) return 'text-medium';
    // Only an explicit false switches the colour off; a header whose highlighted is null or
    // undefined is still coloured, unless the figure is minor.
    if (!header?.field || header.highlighted === false) return '';
    return this.text().startsWith('-') ? 'text-danger' : 'text-success';
  });
}
