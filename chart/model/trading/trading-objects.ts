/** The gap between a label and the right edge, as a share of the plot, until the user moves it. */
export const DEFAULT_LABEL_POSITION = 0.1;

/** The stops of a deal. */
export enum LimitType {
  TP,
  SL,
}

/** An order or a deal as the chart shows it. */
export abstract class AbstractTradingObject {
  /** 0 is no id and equals no other. */
  id = 0n;
  /** 1 buys, 2 sells. */
  side = 0;
  price = 0;
  volume = 0;
  editable = true;
  /** The user is moving its prices, so the page's must not move them. */
  editing = false;
  /** A change was sent to the page and is not answered yet. */
  requestPending = false;
  labelPosition = DEFAULT_LABEL_POSITION;

  abstract isOrder(): boolean;

  equals(other: AbstractTradingObject): boolean {
    return this.id !== 0n && this.id === other.id && this.isOrder() === other.isOrder();
  }

  /** Takes the values that the page has now; side and kind never change. */
  update(newer: this): void {
    this.volume = newer.volume;
    this.editable = newer.editable;
  }

  /** The user chose other prices than the page confirmed. */
  abstract isChanged(): boolean;
  abstract roundPrices(round: (price: number) => number): void;
  /** The page took the prices that the user chose. */
  abstract confirm(): void;
  /** Shows the prices that the page confirmed last. */
  abstract restore(): void;
}

export class OrderObject extends AbstractTradingObject {
  /** 2 is a limit order, 3 a stop order. */
  orderType = 0;
  confirmedPrice = 0;
  /** It is being executed, and can't be changed. */
  busy = false;
  /** Its label tells how far the market is away. */
  showDistance = false;

  isOrder(): boolean {
    return true;
  }

  override update(newer: this): void {
    super.update(newer);
    this.busy = newer.busy;
    this.confirmedPrice = newer.price;
    if (!this.editing) this.restore();
  }

  isChanged(): boolean {
    return this.price !== this.confirmedPrice;
  }

  roundPrices(round: (price: number) => number): void {
    this.price = round(this.price);
  }

  confirm(): void {
    this.confirmedPrice = this.price;
  }

  restore(): void {
    this.price = this.confirmedPrice;
  }
}

export class DealObject extends AbstractTradingObject {
  /** Net profit and expected results are kept as the page wrote them. */
  profit: string | null = null;
  accountCurrency: string | null = null;
  /** 0 is none. */
  takeProfit = 0;
  stopLoss = 0;
  confirmedTakeProfit = 0;
  confirmedStopLoss = 0;
  takeProfitResult: string | null = null;
  stopLossResult: string | null = null;
  private confirmedResults: readonly [takeProfit: string | null, stopLoss: string | null] = [null, null];

  isOrder(): boolean {
    return false;
  }

  override update(newer: this): void {
    super.update(newer);
    this.price = newer.price;
    this.profit = newer.profit;
    this.accountCurrency = newer.accountCurrency;
    this.confirmedTakeProfit = newer.takeProfit;
    this.confirmedStopLoss = newer.stopLoss;
    this.confirmedResults = [newer.takeProfitResult, newer.stopLossResult];
    if (!this.editing) this.restore();
  }

  isChanged(): boolean {
    return this.takeProfit !== this.confirmedTakeProfit || this.stopLoss !== this.confirmedStopLoss;
  }

  roundPrices(round: (price: number) => number): void {
    this.takeProfit = round(this.takeProfit);
    this.stopLoss = round(this.stopLoss);
  }

  confirm(): void {
    this.confirmedTakeProfit = this.takeProfit;
    this.confirmedStopLoss = this.stopLoss;
    this.confirmedResults = [this.takeProfitResult, this.stopLossResult];
  }

  restore(): void {
    this.takeProfit = this.confirmedTakeProfit;
    this.stopLoss = this.confirmedStopLoss;
    [this.takeProfitResult, this.stopLossResult] = this.confirmedResults;
  }
}
