/*
 * Holds the four price series of an instrument and does for them what the base layer does for one:
 * value range, snapping and legend. Subclasses add the drawing and the hit test. readBar is the
 * point where a subclass can replace the prices; the legend goes through it, while the range and
 * the snapping use the stored series.
 */
import { maxInRange, minInRange, type Series } from '../../model/data/array-math';
import { chartSetting } from '../../model/settings/chart-setting';
import { LegendGroup, type Legend } from '../legends/legend';
import { BaseBoxLayer, type LayerOptions } from './base-box-layer';
import type { Candle } from './candle-painter';
import { directionColor } from './direction-color';
import type { SnappingAnchor } from './layer';

/** Adds the symbol of an additional instrument, whose series stand beside the chart's own. */
export type HLOCLayerOptions = Omit<LayerOptions, 'series'> & { readonly symbol?: string };

/** A layer of opening, highest, lowest and closing prices. */
export abstract class HLOCLayer extends BaseBoxLayer {
  /**
   * Looked up once, in the constructor; a series that the store lacks by then stays an empty array
   * here.
   */
  protected readonly opens: Series;
  protected readonly highs: Series;
  protected readonly lows: Series;
  protected readonly closes: Series;
  private readonly shown: Candle = { open: 0, high: 0, low: 0, close: 0 };

  constructor(options: HLOCLayerOptions) {
    const symbol = options.symbol ?? '';
    // A symbol of X gives closeDataX, and without a symbol the name is closeData. As the base
    // layer's series, it is also what series() returns without a name.
    super({ ...options, series: `closeData${symbol}` });
    this.opens = this.series(`openData${symbol}`);
    this.highs = this.series(`highData${symbol}`);
    this.lows = this.series(`lowData${symbol}`);
    this.closes = this.series();
  }

  override minValue(first: number, count: number): number {
    return minInRange(this.lows, first, count);
  }

  override maxValue(first: number, count: number): number {
    return maxInRange(this.highs, first, count);
  }

  override updateLegendValue(bar: number): void {
    // Without a bar the legend keeps its last prices, whereas the base layer hides it.
    if (!this.legend || bar === -1 || !this.opens.length) return;
    const { shown } = this;
    // A bar past the end of the data shows the last one.
    this.readBar(Math.min(bar, this.opens.length - 1), shown);
    // The sum is NaN when either price is, and the legend then stays as it was.
    if (Number.isNaN(shown.open + shown.close)) return;
    this.showPrices(this.legend, shown);
  }

  override snapAnchor(anchor: SnappingAnchor): boolean {
    const bar = anchor.getBar();
    // The order decides a draw: at equal distance the high goes before the close, the open and the
    // low.
    return this.snapTo(anchor, [this.highs[bar], this.closes[bar], this.opens[bar], this.lows[bar]]);
  }

  /** The prices as the layer draws them. */
  protected readBar(bar: number, candle: Candle): void {
    candle.open = this.opens[bar];
    candle.high = this.highs[bar];
    candle.low = this.lows[bar];
    candle.close = this.closes[bar];
  }

  private showPrices(legend: Legend, { open, high, low, close }: Candle): void {
    const texts = ['O:', open, ' H:', high, ' L:', low, ' C:', close].map((part) =>
      typeof part === 'string' ? part : this.formatValue(part),
    );
    legend.visible = true;
    if (!(legend instanceof LegendGroup)) {
      legend.setValueText(texts.join(' '));
      return;
    }
    const labelColor = this.pane.settings.getSettingColor(chartSetting.text);
    const valueColor = directionColor(close > open);
    // Labels stand at even places and prices at odd ones. Entries are made on the first call and
    // reused later, so the legend does not grow with each move of the pointer.
    texts.forEach((text, i) => {
      const entry = legend.entries[i] ?? legend.addEntry('', labelColor);
      entry.setValueText(text);
      entry.color = i % 2 ? valueColor : labelColor;
    });
  }
}
