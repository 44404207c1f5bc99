/*
 * Draws a thin column for each bar's volume, up from the bottom of the plot, and tests the pointer
 * against the same columns. Both go through `scale`, which fits the volumes of a range of bars
 * into the lowest fifth of the plot. `draw` takes that range from the context and `isHit` takes it
 * from the pane, so the two must agree for the pointer to meet what is drawn.
 */
import type { DrawingCanvas } from '../../ground/draw/drawing-canvas';
import { isOnSegment, type Rect } from '../../ground/draw/geometry';
import { convertDoubleToString } from '../../ground/format/numbers';
import { maxInRange, minInRange } from '../../model/data/array-math';
import type { HLOCDataSource } from '../../model/data/price-store';
import { chartSetting } from '../../model/settings/chart-setting';
import { ChartPropertiesTab } from '../hovered-object';
import { BaseBoxLayer, type LayerPane } from './base-box-layer';
import type { LayerDrawingContext } from './drawing-context';

interface VolumePane extends LayerPane {
  readonly plotRect: Rect;
  readonly firstBar: number;
  readonly lastBar: number;
}

/** The volumes in the lowest fifth of the plot, whatever the prices are. The least one in view has no length. */
export class VolumeLayer extends BaseBoxLayer {
  constructor(
    protected override readonly pane: VolumePane,
    private readonly prices: HLOCDataSource,
  ) {
    const hovered = { mainSeries: ChartPropertiesTab.Volume };
    super({ pane, store: prices, series: 'volData', path: 'g.i', hovered });
  }

  draw(canvas: DrawingCanvas, context: LayerDrawingContext): void {
    const { plotRect, firstBar, lastBar } = context;
    const rowOf = this.scale(plotRect, firstBar, lastBar);
    const volumes = this.series();
    canvas.beginShapes(0.5);
    canvas.setFillColor(this.pane.settings.getSettingColor(chartSetting.volume));
    context.eachBar((bar, x) => {
      const top = Math.round(rowOf(volumes[bar]));
      canvas.fillRect(x, top, 1, plotRect.bottom - top);
    });
  }

  /** Volumes have no part in the scale of the prices. */
  override minValue(): number {
    return NaN;
  }

  override maxValue(): number {
    return NaN;
  }

  override formatValue(volume: number): string {
    return convertDoubleToString(volume, 0);
  }

  protected isHit(bar: number, _leftBar: number, _rightBar: number, x: number, y: number): boolean {
    const { plotRect, firstBar, lastBar } = this.pane;
    const column = this.barX(bar);
    const row = this.scale(plotRect, firstBar, lastBar)(this.series()[bar]);
    return isOnSegment(x, y, column, row, column, plotRect.bottom);
  }

  /** Rows are NaN when all volumes are the same. */
  private scale({ top, height }: Rect, firstBar: number, lastBar: number): (volume: number) => number {
    const volumes = this.series();
    // Both ends of the range count: bars 10 to 14 are 5 bars.
    const most = maxInRange(volumes, firstBar, lastBar - firstBar + 1);
    // A negative period sets the base to zero, so the lengths of the columns are then proportional
    // to the volumes.
    const least = this.prices.period < 0 ? 0 : minInRange(volumes, firstBar, lastBar - firstBar + 1);
    const pixels = most === least ? NaN : height / 5 / (most - least);
    // Rows grow downwards. With top 0, height 500 and volumes from 100 to 300, `pixels` is 100 /
    // 200 = 0.5, which puts 300 at row 400, 200 at 450 and 100 at 500.
    return (volume) => top + (height * 4) / 5 + (most - volume) * pixels;
  }
}
