import { isOnSegment } from '../../ground/draw/geometry';
import { maxInRange, minInRange, type Series } from '../../model/data/array-math';
import { BaseBoxLayer, type LayerOptions } from './base-box-layer';

/** The lines are thin, and a band is a large thing to point at: a near miss counts. */
const TOLERANCE = 3;

/** A layer over two series that belong together. */
export abstract class PairLayer extends BaseBoxLayer {
  constructor(
    options: LayerOptions,
    private readonly secondName: string,
  ) {
    super(options);
  }

  override minValue(first: number, count: number): number {
    const values = [this.series(), this.second()].map((series) => minInRange(series, first, count));
    return minInRange(values, 0, 2);
  }

  override maxValue(first: number, count: number): number {
    const values = [this.series(), this.second()].map((series) => maxInRange(series, first, count));
    return maxInRange(values, 0, 2);
  }

  override updateLegendValue(bar: number): void {
    const { legend } = this;
    if (!legend) return;
    const [first, second] = [this.series(), this.second()].map((series) =>
      Number.isNaN(series[bar] ?? NaN) ? '' : this.formatValue(series[bar]),
    );
    const text = this.legendText(first, second);
    legend.visible = text !== '';
    legend.setValueText(text);
  }

  /** A missing value is an empty text. Without a text the legend shows nothing. */
  protected legendText(first: string, second: string): string {
    return first || second ? `${first},${second}` : '';
  }

  protected second(): Series {
    return this.series(this.secondName);
  }

  protected isHit(_bar: number, leftBar: number, rightBar: number, x: number, y: number): boolean {
    const [leftX, rightX] = [this.barX(leftBar), this.barX(rightBar)];
    return [this.series(), this.second()].some((series) =>
      isOnSegment(
        x,
        y,
        leftX,
        this.valueY(series[leftBar]),
        rightX,
        this.valueY(series[rightBar]),
        TOLERANCE,
      ),
    );
  }
}
