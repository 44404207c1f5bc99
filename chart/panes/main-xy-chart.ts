import { periodLabel } from '../data/bar-time';
import type { HLOCDataSource } from '../data/price-store';
import type { DataLayer, SnappingAnchor } from '../layers/layer';
import type { FinanceChart } from '../view/finance-chart';
import { MainLegendBox } from './legend-box';
import { Watermark } from './watermark';
import { XYChart } from './xy-chart';

/** The pane of the prices. */
export class MainXYChart extends XYChart {
  override readonly isMain = true;
  override readonly legendBox = new MainLegendBox();
  override readonly watermark: Watermark;
  /** None on a chart of single prices. */
  mainSeries: DataLayer | null = null;

  constructor(chart: FinanceChart, store: HLOCDataSource) {
    super(chart, store, 'u1');
    this.digits = store.digits;
    const { settings } = chart;
    const symbol = (settings.getString('b.q3') ?? '').replaceAll('=', '.');
    this.watermark = new Watermark(
      `${symbol}, ${periodLabel(store.period)}`,
      settings.getString('b.w8') ?? '',
    );
  }

  /** Drawings follow the prices, not the indicators over them. */
  override snapAnchor(anchor: SnappingAnchor): boolean {
    return this.mainSeries?.snapAnchor(anchor) ?? false;
  }

  protected override storeVerticalZoom(zoom: number): void {
    this.chart.storeNumber('g.j', 'u4', zoom);
  }
}
