import type { ChartEnvironment } from '../handle/environment';
import type { TradingObject } from './trading-objects';
import { DealObject, OrderObject } from './trading-objects';

const POSITION_KEY = /^[od]\d+$/;

const positionKey = (object: TradingObject) => `${object.isOrder() ? 'o' : 'd'}${object.id}`;

/** The orders and deals on the chart, in the order in which they came, and where the user left their labels. */
export class TradingStorage {
  objects: TradingObject[] = [];
  private prunePending = true;

  constructor(
    private readonly chart: { readonly environment: Pick<ChartEnvironment, 'getPropertyStorage'> },
  ) {}

  /** An object that is there already takes the new values and keeps its label. */
  put(object: TradingObject): void {
    if (this.prunePending) this.pruneStoredPositions();
    this.prunePending = false;
    const known = this.objects.find(
      ({ id, isOrder }) => id === object.id && id !== 0n && isOrder() === object.isOrder(),
    );
    if (known) {
      update(known, object);
      return;
    }
    const position = this.chart.environment.getPropertyStorage()?.getObj(positionKey(object));
    if (position != null) object.labelPosition = Number(position);
    this.objects.push(object);
  }

  remove(id: bigint, isOrder: boolean): void {
    const index = this.objects.findIndex((object) => object.id === id && object.isOrder() === isOrder);
    if (index >= 0) this.objects.splice(index, 1);
    this.pruneStoredPositions();
  }

  /** The labels keep their places for objects that come again. */
  clear(isOrder: boolean): void {
    this.objects = this.objects.filter((object) => object.isOrder() !== isOrder);
  }

  private pruneStoredPositions(): void {
    const storage = this.chart.environment.getPropertyStorage();
    const known = new Set(this.objects.map(positionKey));
    for (const key of storage?.keys() ?? []) {
      if (POSITION_KEY.test(key) && !known.has(key)) storage?.set(key, null);
    }
  }
}

/** While the user drags a label, the prices that it shows are the user's. */
function update(object: TradingObject, newer: TradingObject): void {
  object.volume = newer.volume;
  object.editable = newer.editable;
  if (object instanceof OrderObject && newer instanceof OrderObject) {
    object.confirmedPrice = newer.price;
    object.busy = newer.busy;
    if (!object.editing) object.price = newer.price;
  }
  if (object instanceof DealObject && newer instanceof DealObject) {
    const { price, profit, contractSize, accountCurrency, takeProfit, stopLoss } = newer;
    Object.assign(object, { price, profit, contractSize, accountCurrency });
    object.confirmedTakeProfit = takeProfit;
    object.confirmedStopLoss = stopLoss;
    if (object.editing) return;
    const { takeProfitResult, stopLossResult } = newer;
    Object.assign(object, { takeProfit, stopLoss, takeProfitResult, stopLossResult });
  }
}
