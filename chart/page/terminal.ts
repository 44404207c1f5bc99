/*
 * Puts a chart made straight from these modules in place of the one the page got from its loader.
 * Its environment writes what the user does into the page's `heard`, so the page must have set
 * that up before. A change of an order or of a deal's stops then waits until somebody calls
 * `answer`.
 */
import { registerExports, toNative } from '../host/binding/frame';
import { Chart } from '../host/handle/chart';
import { LibraryEnvironment } from '../host/handle/environment';
import type { CommandResultCallback } from '../model/environment';
import { defaultSettings } from '../model/settings/default-settings';
import type { OrderObject } from '../model/trading/trading-objects';
import { FinanceChart } from '../view/finance-chart';
import { bars, seeded } from './market';
import { scriptsAtHand } from './scripts-at-hand';

/** A terminal around the chart that has to be told whether it takes what the user changed. */
class Terminal extends LibraryEnvironment {
  override modifyOrder({ id, price }: OrderObject, callback: CommandResultCallback): void {
    this.ask(callback, 'modifyOrder', String(id), price);
  }

  override modifyDealStops(
    id: bigint,
    { takeProfit, stopLoss }: { takeProfit: number; stopLoss: number },
    callback: CommandResultCallback,
  ): void {
    // The id travels as a string, since a number can't hold each large one: 9007199254740993 would
    // become 9007199254740992.
    this.ask(callback, 'modifyDealStops', String(id), { takeProfit, stopLoss });
  }

  override closeTradingObject({ id }: OrderObject, price: number): void {
    globalThis.heard.push(['close', String(id), price]);
  }

  private ask(callback: CommandResultCallback, ...question: unknown[]): void {
    globalThis.heard.push(question);
    // There is one `answer` for the whole page, so a new question replaces the one before, whose
    // callback can then no longer be reached.
    globalThis.answer = (isTaken) => (isTaken ? callback.onFinished(null) : callback.onError('refused'));
  }
}

declare global {
  var answer: ((isTaken: boolean) => void) | undefined;
}

// The former chart goes first, because the new one takes the same element.
globalThis.chart?.destroy();
registerExports();
const place = document.getElementById('place')!;
const chart = new Chart(
  place,
  JSON.stringify(defaultSettings),
  new Terminal(),
  () => new FinanceChart(scriptsAtHand),
);
globalThis.chart = Object.assign(toNative('IChart', chart), { loaded: true as const });
globalThis.chart.setSettings({ hp: { mm: { y: 0 } }, g: { k: { s4: { y: 0 } } } });
globalThis.chart.setPeriod(60);
globalThis.chart.setData(bars({ period: 60, digits: 5, price: 1.1 }, 300, seeded(1)));
globalThis.chart.build();
