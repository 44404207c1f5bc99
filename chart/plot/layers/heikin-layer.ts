import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import type { Candle } from './candle-painter';
import { CandleStickLayer } from './candle-stick-layer';
import type { LayerDrawingContext } from './drawing-context';

/**
 * Candles of averaged prices. Each opens in the middle of the one before, and the first one in view in the middle of
 * its own bar, so that they change while the chart scrolls.
 */
export class HeikinLayer extends CandleStickLayer {
  private firstBar = 0;
  private readonly haOpens: number[] = [];

  override draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    this.firstBar = context.firstBar;
    this.haOpens.length = 0;
    let before = NaN;
    for (let bar = context.firstBar; bar <= context.lastBar; bar++) {
      const open = Number.isNaN(before) ? this.middle(bar) : before;
      this.haOpens.push(open);
      before = (open + this.average(bar)) / 2;
    }
    super.draw(canvas, context);
  }

  protected override readBar(bar: number, candle: Candle): void {
    const open = this.haOpens[bar - this.firstBar] ?? this.middle(bar);
    const close = this.average(bar);
    candle.open = open;
    candle.high = Math.max(this.highs[bar], open, close);
    candle.low = Math.min(this.lows[bar], open, close);
    candle.close = close;
  }

  private middle(bar: number): number {
    return (this.opens[bar] + this.closes[bar]) / 2;
  }

  private average(bar: number): number {
    return (this.opens[bar] + this.highs[bar] + this.lows[bar] + this.closes[bar]) / 4;
  }
}
