/** An order or a deal as the chart shows it. */
export abstract class TradingObject {
  /** 0 is no id and equals no other. */
  id = 0n;
  /** 1 buys, 2 sells. */
  side = 0;
  price = 0;
  volume = 0;
  editable = true;
  /** Its label is being dragged, so the page's prices must not move it. */
  editing = false;
  /** A change was sent to the page and is not answered yet. */
  requestPending = false;
  /** The gap between the label and the right edge, as a share of the plot. */
  labelPosition = 0.1;

  abstract isOrder(): boolean;
}

export class OrderObject extends TradingObject {
  /** 2 is a limit order, 3 a stop order. */
  orderType = 0;
  confirmedPrice = 0;
  busy = false;
  showDistance = false;

  isOrder(): boolean {
    return true;
  }
}

export class DealObject extends TradingObject {
  /** Net profit and expected results are shown as the page wrote them. */
  profit: string | null = null;
  accountCurrency: string | null = null;
  /** 0 is none. */
  takeProfit = 0;
  stopLoss = 0;
  confirmedTakeProfit = 0;
  confirmedStopLoss = 0;
  takeProfitResult: string | null = null;
  stopLossResult: string | null = null;
  contractSize = 0;

  isOrder(): boolean {
    return false;
  }
}
