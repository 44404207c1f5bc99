import type { HLOCDataSource } from '../../model/data/price-store';
import { VisibleRange, type RangeView } from '../../model/range/visible-range';
import { storeNumber, type SettingsOwner } from '../../model/settings/store-property';
import type { Cursors } from '../cursors';
import type { XYChart } from '../panes/xy-chart';
import type { Redraw } from '../picture';
import { InputScroller } from './input-scroller';
import { ScrollBar } from './scroll-bar';

export interface HistoryLoader {
  loadMore(): void;
}

interface ScrolledChart extends SettingsOwner {
  readonly canvas: HTMLCanvasElement;
  readonly store: HLOCDataSource | null;
  readonly allPanes: readonly XYChart[];
  readonly cursors: Pick<Cursors, 'repeatCursor'>;
  readonly picture: Redraw;
}

/** Indicators ask for no more than two days of minutes. */
const MOST_MISSING_BARS = 3000;

/** Carries a change of the bars in view to all that depends on them, and asks for older bars at their start. */
export class Scrolling implements RangeView {
  readonly range = new VisibleRange(this);
  readonly scroller = new InputScroller(this.range, () => this.chart.picture.requestFrame());
  readonly scrollBar = new ScrollBar(this.range, () => this.chart.picture.requestRedraw());
  private historyLoader: HistoryLoader | null = null;

  constructor(private readonly chart: ScrolledChart) {}

  setHistoryLoader(loader: HistoryLoader): void {
    this.historyLoader = loader;
    this.loadMissingBars();
  }

  loadMoreData(): void {
    this.historyLoader?.loadMore();
  }

  /** Today's average needs the whole day, also the bars that nobody has scrolled to. Each block asks for the next. */
  loadMissingBars(): void {
    const count = this.store?.dataLength ?? 0;
    if (count === 0 || count >= MOST_MISSING_BARS) return;
    if (this.chart.allPanes.some(({ lacksBars }) => lacksBars)) this.loadMoreData();
  }

  // What the range asks and tells

  get store(): HLOCDataSource | null {
    return this.chart.store;
  }

  get canvasWidth(): number {
    return this.chart.canvas.width;
  }

  ensurePlaceholders(count: number): void {
    const { allPanes, store } = this.chart;
    if (!store) return;
    const change = count - store.placeholderCount;
    store.setPlaceholderCount(count);
    for (const pane of allPanes) {
      pane.setPlaceholders(count);
      pane.drawings?.shiftBars(change);
    }
  }

  invalidate(): void {
    this.chart.picture.invalidate();
  }

  onVisibleBars(moved: boolean): void {
    for (const pane of this.chart.allPanes) pane.setVisibleRange(this.range.firstBar, this.range.count);
    if (!moved) return;
    this.scrollBar.show();
    this.chart.cursors.repeatCursor();
    this.invalidate();
  }

  onZoomed(): void {
    storeNumber(this.chart, 'b', 'e', this.range.requestedCount);
    // the first bar in view may be the same, but another one lies under the crosshair
    this.chart.cursors.repeatCursor();
  }

  onStartInView(): void {
    this.loadMoreData();
    this.chart.environment.trackEvent('Load more bars');
  }

  onStartReached(): void {
    if (this.historyLoader) this.stopMomentum();
  }

  onPositionsShifted(dx: number): void {
    this.scroller.shiftPositions(dx);
  }

  stopMomentum(): void {
    this.scroller.stopMomentum();
  }

  animateScroll(from: number, to: number): void {
    this.scroller.scrollFrom(from, to);
  }
}
