import type { ChartModeName, ChartTypeIndex, IChart } from '../api';
import { addToolList, seededDrawings } from './drawings';
import { everyControl } from './every-control';
import { bars, corporateActions, seeded, type Market } from './market';

/**
 * A page like anybody's: it has the loader's script, one element, and what `window.ombrixAPI` offers. The address
 * says what it shows, for example "?bars=300&period=1440&type=1&deals=1". With "mobile=0" a right click opens
 * the dialogs of settings, and "controls=1" adds a moving average whose dialog has a control of every type.
 * "tools" adds a list of the drawing tools, and "drawings=26" so many drawings, of each tool in turn.
 */
const query = new URLSearchParams(location.search);
const number = (name: string, missing: number) => Number(query.get(name) ?? missing);

const market: Market = {
  period: number('period', 60),
  digits: number('digits', 5),
  price: number('price', 1.1),
};
const random = seeded(number('seed', 1));

declare global {
  /** For whoever drives the page: the chart, a live price, and what the chart told the page. */
  var chart: IChart | undefined;
  var tick: ((change?: number, seconds?: number) => void) | undefined;
  var heard: unknown[][];
}

globalThis.heard = [];
const hear =
  (name: string) =>
  (...args: unknown[]) =>
    void globalThis.heard.push([name, ...args]);

function show(chart: IChart): void {
  const count = number('bars', 300);
  const data = bars(market, count, random);
  const drawings = number('drawings', 0);
  // the price axis covers some of the bars
  const barsInView = Math.floor(number('visible', 50) * 0.8);
  chart.setSettings({
    ...(drawings && { k2: { 'EURUSD=x': { u1: seededDrawings(drawings, data, barsInView) } } }),
    b: { e: number('visible', 50), d: number('type', 0) as ChartTypeIndex },
    g: { j: { h1: { y: 0 }, so: { y: 1 }, sd: { y: 1 } }, k: { s4: { y: number('volume', 0) } } },
    hp: { mm: { y: number('mobile', 1) } },
  });
  chart.setSymbol('EURUSD.x');
  chart.setDescription('Euro against US dollar');
  chart.setTickSize(10 ** -market.digits);
  chart.setDigits(market.digits);
  chart.setPeriod(market.period);
  if (count > 0) chart.setData(data);
  chart.setChartHistoryLoader({
    loadMore(firstBarTime, request) {
      const until = firstBarTime / 1000 - market.period * 60;
      const older = number('history', 3) > globalThis.heard.filter(([name]) => name === 'loadMore').length;
      hear('loadMore')(firstBarTime);
      if (older) request.resolve(bars({ ...market, price: data.open[0]! }, 200, random, until));
      else request.reject();
    },
  });
  chart.setEditTradingObjectHandler({ onDealEdit: hear('onDealEdit'), onOrderEdit: hear('onOrderEdit') });
  chart.setAnalyticsHandler({ onEvent: hear('onEvent') });
  chart.build();
  chart.onZoom({ onZoom: hear('onZoom') });
  chart.onEventShow({ onEventShow: hear('onEventShow') });
  chart.changeChartMode((query.get('mode') ?? 'NORMAL') as ChartModeName);
  for (const id of query.getAll('indicator')) chart.addIndicator(id, true);
  if (query.has('tools')) addToolList(chart);
  if (query.has('controls')) {
    chart.addIndicator('sma', true);
    chart.updateSettings('s1.sma0', { h: ['controls', 'sma'], controls: everyControl });
  }
  if (query.has('events')) chart.setCorporateActions(corporateActions(data.time));

  let price = data.close.at(-1) ?? market.price;
  let time = data.time.at(-1) ?? 0;
  if (query.has('deals')) {
    const at = (share: number) => (price * (1 + share / 100)).toFixed(market.digits);
    chart.updateOrder('9007199254740993', true, true, at(-0.5), 0.1);
    chart.updateOrder('9007199254740995', false, false, at(-0.8), 2);
    chart.updateDeal('9007199254740997', true, at(0.2), '-12.50', '0.5', at(0.3), null, '35.00', '', 'USD');
  }
  globalThis.tick = (change = (random() - 0.5) * price * 1e-3, seconds = 1) => {
    price += change;
    time += seconds;
    chart.updateLiveData(time, Number(price.toFixed(market.digits)), 0, 1);
  };
  addEventListener('resize', () => chart.fill());
  globalThis.chart = chart;
}

/** The loader publishes its API once it knows the engine's version; a chart comes when the engine is there. */
function ask(): void {
  const answer = globalThis.ombrixAPI?.createChart('place');
  if (answer?.loaded) show(answer);
  else if (answer) answer.onload = (chart) => chart && show(chart);
  else setTimeout(ask, 20);
}

ask();
