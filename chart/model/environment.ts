import { Logger } from '../ground/log/logger';

/** Changed settings and the places of labels, as texts; a key set to null stays listed. */
export class MapPropertyStorage {
  private readonly entries = new Map<string, string | null>();

  keys(): string[] {
    return [...this.entries.keys()];
  }

  containsKey(key: string): boolean {
    return this.entries.has(key);
  }

  getObj(key: string): string | null {
    return this.entries.get(key) ?? null;
  }

  set(key: string, value: string | null): void {
    this.entries.set(key, value);
  }

  remove(key: string): void {
    this.entries.delete(key);
  }
}

/** Hears what became of a change that the view asked its environment for. */
export interface CommandResultCallback {
  onFinished(result: object | null): void;
  onError(failure: unknown): void;
}

/**
 * The view's way out to whatever it runs in. This one leads nowhere: it is what a view has until it gets its own,
 * and what a page has no part in stays as it is here.
 */
export class ChartEnvironment {
  getLogger(): Logger {
    return Logger.get();
  }

  /** 1 is a page, 2 nothing in particular. */
  getPlatform(): number {
    return 2;
  }

  getPropertyStorage(): MapPropertyStorage | null {
    return null;
  }

  /** Nobody brings texts, so each shows as its key. */
  getText(key: string): string {
    return `{${key}}`;
  }

  getLocalization(): null {
    return null;
  }

  getSharedCache(): null {
    return null;
  }

  hasLastPrice(_symbol: string): boolean {
    return false;
  }

  isIdeasEnabled(): boolean {
    return false;
  }

  /** For the page. */
  editOrder(_id: bigint): void {}
  editDeal(_id: bigint): void {}
  reportEvent(_name: string, _args: readonly string[]): void {}

  /** For a terminal around the view. The callbacks are never called where there is none. */
  trackEvent(_category: string, ..._details: string[]): void {}
  modifyOrder(_order: object, _callback: CommandResultCallback): void {}
  /** A stop of 0 is none. */
  modifyDealStops(
    _dealId: bigint,
    _stops: { readonly takeProfit: number; readonly stopLoss: number },
    _callback: CommandResultCallback,
  ): void {}
  /** At the price that the market has now; 0 for an order. */
  closeTradingObject(_object: object, _price: number): void {}
  orderFromChart(_x: number, _y: number, _price: number, _lastPrice: number, _source: string): void {}
  showChartMenu(_x: number, _y: number): void {}
  showObjectMenu(_object: object, _x: number, _y: number): void {}
  showIdea(_idea: object, _x: number, _y: number): void {}
  openIdea(_idea: object): void {}
  onLegendDrawn(): void {}
  onLegendClose(_x: number, _y: number): void {}
  onGestureEnd(): void {}
  onPointerMove(_event: object): void {}
  onChartChanged(): void {}
  onLayoutSwitchChanged(_on: boolean): void {}
}
