/*
 * Holds what the page has set for its charts and answers the engine from it. Edits and reported
 * events go on to the page's handlers; while a handler is null, they are dropped. Handlers and the
 * last-price flag are looked up at the time of the call, so a setter takes effect from the next
 * one.
 */
import { ChartEnvironment, MapPropertyStorage } from '../../model/environment';
import { UJSONArray } from '../binding/json';
import type { AnalyticsHandlerImport, EditTradingObjectHandlerImport } from './host-objects';

/** The environment of all charts of a page. */
export class LibraryEnvironment extends ChartEnvironment {
  private readonly propertyStorage = new MapPropertyStorage();
  private lastPrice = false;
  private editHandler: EditTradingObjectHandlerImport | null = null;
  private analyticsHandler: AnalyticsHandlerImport | null = null;

  setHasLastPrice(hasLastPrice: boolean): void {
    this.lastPrice = hasLastPrice;
  }

  setEditTradingObjectHandler(handler: EditTradingObjectHandlerImport | null): void {
    this.editHandler = handler;
  }

  setAnalyticsHandler(handler: AnalyticsHandlerImport | null): void {
    this.analyticsHandler = handler;
  }

  override getPlatform(): number {
    return 1;
  }

  override getPropertyStorage(): MapPropertyStorage {
    return this.propertyStorage;
  }

  override hasLastPrice(): boolean {
    return this.lastPrice;
  }

  override editOrder(id: bigint): void {
    // The page gets the bigint id as decimal text.
    this.editHandler?.onOrderEdit(String(id));
  }

  override editDeal(id: bigint): void {
    this.editHandler?.onDealEdit(String(id));
  }

  override reportEvent(name: string, args: readonly string[]): void {
    this.analyticsHandler?.onEvent(name, UJSONArray.copyOf(args));
  }
}
