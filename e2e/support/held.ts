import type { Page } from '@playwright/test';
import type { ChartApi, IChart } from '../../chart/api';

/** The handle that the page got last; null before the engine is there. */
declare const chart: IChart | null;

interface Series {
  readonly lastBarIndex: number;
  seriesNames(): string[];
  getSeries(name: string): number[];
}

/** What stands behind a handle, as far as it is looked at here. */
interface Engine {
  readonly view: {
    readonly store: Series & { readonly period: number; readonly digits: number };
    readonly chartType: number;
    readonly mode: number;
    readonly allPanes: readonly {
      readonly key: string;
      readonly layers: readonly { key: string; legend: { name: string } | null; store?: Series }[];
    }[];
    readonly trading: { readonly objects: readonly { isOrder(): boolean }[] };
    readonly events: { readonly current: object };
  } | null;
}

/** Keeps the handle of the page's chart as its `chart`. To be called before the page is opened. */
export const keepChart = (page: Page) =>
  page.addInitScript(() => {
    let api: ChartApi | null | undefined;
    Object.assign(window, { chart: null });
    Object.defineProperty(window, 'ombrixAPI', {
      get: () => api,
      set(value: ChartApi | null) {
        api = value;
        if (!api) return;
        const create = api.createChart;
        api.createChart = (element) => {
          const chart = create(element);
          if (chart?.loaded) Object.assign(window, { chart });
          return chart;
        };
      },
    });
  });

/** What the page's chart holds, a line a thing: the newest bars, the newest values of indicators, orders, deals and events. */
export const heldByChart = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const { view } = (chart as unknown as { object: Engine } | null)?.object ?? { view: null };
    if (!view) return [];
    const { store, chartType, mode, allPanes, trading, events } = view;
    const plain = (_: string, value: unknown) => {
      if (typeof value === 'bigint') return `${value}`;
      // what was summed up tick by tick ends in other digits
      const isNumber = typeof value === 'number' || (typeof value === 'string' && /^-?\d+\.\d+$/.test(value));
      return isNumber ? Number(Number(value).toPrecision(9)) : value;
    };
    const line = (name: string, value: unknown) => `${name} ${JSON.stringify(value, plain)}`;
    const valuesAt = (series: Series, bar: number) =>
      Object.fromEntries(series.seriesNames().map((name) => [name, series.getSeries(name)[bar]]));
    const newest = store.lastBarIndex;
    // the broker tells one price a step, and its bars know all that were between them
    const bar = ({ openData, closeData, volData, timeStamps }: Record<string, unknown>) =>
      line('bar', [timeStamps, openData, closeData, volData]);
    return [
      line('chart', [chart!.getSymbol(), store.period, store.digits, chartType, mode]),
      line('in view', [chart!.getVisibleLength(), chart!.getVisibleRightOffset()]),
      ...Array.from({ length: 20 }, (_, age) => bar(valuesAt(store, newest - age))),
      ...allPanes.flatMap(({ key, layers }) =>
        layers.map(({ key: layer, legend, store: own }) =>
          line(`layer ${key} ${layer} ${legend?.name}`, own && own !== store && valuesAt(own, newest)),
        ),
      ),
      ...trading.objects.map((object) => line(object.isOrder() ? 'order' : 'deal', object)).toSorted(),
      line('events', events.current),
    ];
  });
