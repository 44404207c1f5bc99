import { shortNumber } from '../../ground/format/numbers';
import type { ChartEnvironment } from '../environment';
import type { AbstractTradingObject } from './trading-objects';

const POSITION_KEY = /^[od]\d+$/;

const positionKey = (object: AbstractTradingObject) => `${object.isOrder() ? 'o' : 'd'}${object.id}`;

/** The orders and deals on the chart, in the order in which they came, and where the user left their labels. */
export class TradingStorage {
  objects: AbstractTradingObject[] = [];
  /** Outlives the layer on which it began, since settings and older bars bring a new one. */
  drag: { drop(): void; cancel(): void } | null = null;
  private prunePending = true;

  constructor(
    private readonly chart: { readonly environment: Pick<ChartEnvironment, 'getPropertyStorage'> },
    private readonly onChange: () => void,
  ) {}

  /** An object that is there already takes the new values and keeps its label. */
  put(object: AbstractTradingObject): void {
    if (this.prunePending) this.pruneStoredPositions();
    this.prunePending = false;
    const known = this.objects.find((other) => other.equals(object));
    // what the page sends is confirmed, the first time too
    (known ?? object).update(object);
    this.onChange();
    if (known) return;
    const position = this.chart.environment.getPropertyStorage()?.getObj(positionKey(object));
    if (position != null) object.labelPosition = Number(position);
    this.objects.push(object);
  }

  remove(id: bigint, isOrder: boolean): void {
    const index = this.objects.findIndex((object) => object.id === id && object.isOrder() === isOrder);
    if (index >= 0) this.objects.splice(index, 1);
    this.pruneStoredPositions();
    this.onChange();
  }

  /** The labels keep their places for objects that come again. */
  clear(isOrder: boolean): void {
    this.objects = this.objects.filter((object) => object.isOrder() !== isOrder);
    this.onChange();
  }

  keepPosition(object: AbstractTradingObject): void {
    this.chart.environment.getPropertyStorage()?.set(positionKey(object), shortNumber(object.labelPosition));
  }

  private pruneStoredPositions(): void {
    const storage = this.chart.environment.getPropertyStorage();
    const known = new Set(this.objects.map(positionKey));
    for (const key of storage?.keys() ?? []) {
      if (POSITION_KEY.test(key) && !known.has(key)) storage?.set(key, null);
    }
  }
}
