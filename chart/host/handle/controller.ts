import { fillStore, prependBars, type Bars } from '../../model/data/bars';
import { HLOCDataSource } from '../../model/data/price-store';
import type { ChartEnvironment } from '../../model/environment';
import { chartSetting } from '../../model/settings/chart-setting';
import { PropertiesStore } from '../../model/settings/properties-store';
import type { HistoryLoader } from '../../view/scrolling/scrolling';
import type { UJSONObject } from '../binding/json';
import type { HistoryRequest, IChartHistoryLoaderImport } from './host-objects';
import { SyncExecutor } from './sync-executor';
import type { ChartView } from './view';

/** What a chart is built from. */
export interface ChartInputs {
  readonly environment: ChartEnvironment;
  readonly defaults: PropertiesStore;
  /** Laid over the defaults. */
  readonly settings: PropertiesStore;
  /** In minutes. */
  readonly period: number;
  readonly digits: number;
  readonly tickSize: number;
  readonly rawData: boolean;
  readonly bars: UJSONObject | null;
  readonly historyLoader: IChartHistoryLoaderImport | null;
}

/** Gives one view its settings and bars, and asks the page for older ones. */
export class ChartController implements HistoryLoader {
  private readonly store: HLOCDataSource;
  private readonly historyLoader: IChartHistoryLoaderImport | null;
  private readonly executor = new SyncExecutor();

  constructor(
    private readonly view: ChartView,
    inputs: ChartInputs,
  ) {
    const { environment, period, digits, tickSize, rawData, bars } = inputs;
    this.historyLoader = inputs.historyLoader;

    const settings = new PropertiesStore(inputs.defaults.toString());
    settings.updateFrom(inputs.settings);
    view.fitToElement();
    view.setSettings(settings);
    view.range.setVisibleBarCount(Math.trunc(Number(settings.getNode(chartSetting.visibleBars))));
    view.setChartType(Number(settings.getNode(chartSetting.chartType)));

    this.store = new HLOCDataSource(period, digits, tickSize, environment.getLogger());
    if (bars) fillStore(this.store, bars.scriptObject as Bars, rawData);
    view.setData(this.store);
    // the first bars are asked for before the view finds that it lacks older ones
    if (!bars) this.loadFirst();
    view.scrolling.setHistoryLoader(this);
    this.showNewest();
  }

  /** Calls that come while the page still works on one are dropped. */
  loadMore(): void {
    const { historyLoader, store } = this;
    if (!historyLoader) return;
    this.executor.add('loadMoreData', (done) => {
      const firstBarTime = store.dataLength > 0 ? store.timeStamps[store.placeholderCount] : NaN;
      historyLoader.loadMore(firstBarTime * 1000, this.request(done));
    });
  }

  /** A page that has only older bars to give would never answer, and later requests wait for the answer. */
  private loadFirst(): void {
    const { historyLoader } = this;
    if (typeof historyLoader?.scriptObject.load !== 'function') return;
    this.executor.add(undefined, (done) => historyLoader.load(this.request(done)));
  }

  private request(done: () => void): HistoryRequest {
    return {
      resolve: (bars) => {
        const isFirst = this.store.dataLength === 0;
        const count = prependBars(this.store, (bars?.scriptObject ?? {}) as Bars);
        // the view asks for more at once where one block doesn't fill it, which must not find this request at work
        done();
        if (count > 0) this.view.onOlderDataLoaded(count);
        if (isFirst) this.showNewest();
      },
      reject: done,
    };
  }

  private showNewest(): void {
    const { range } = this.view;
    range.scrollToBar(this.store.lastBarIndex + 1 - range.count, false);
  }
}
