import { roundToTick } from '../axes/steps';
import type { ChartEnvironment } from '../environment';
import { LimitType, OrderObject, type AbstractTradingObject, type DealObject } from './trading-objects';

/** Whether its prices must stay as they are for now. */
export function isLocked(object: AbstractTradingObject): boolean {
  return !object.editable || object.requestPending || (object instanceof OrderObject && object.busy);
}

/**
 * Moves a stop to the price. The label of the deal itself pulls out a stop that the deal lacks: the first one is a
 * take profit if the deal gains on the way there from `market`, where it could be closed now.
 */
export function moveStop(
  deal: DealObject,
  stopKind: LimitType | undefined,
  price: number,
  market: number,
): void {
  if (stopKind === LimitType.TP) {
    deal.takeProfit = price;
    deal.takeProfitResult = '0';
  } else if (stopKind === LimitType.SL) {
    deal.stopLoss = price;
    deal.stopLossResult = '0';
  } else if (!deal.confirmedTakeProfit && !deal.confirmedStopLoss) {
    const gains = deal.side === 1 ? price > market : price < market;
    [deal.takeProfit, deal.stopLoss] = gains ? [price, 0] : [0, price];
  } else if (!deal.confirmedTakeProfit) {
    deal.takeProfit = price;
  } else if (!deal.confirmedStopLoss) {
    deal.stopLoss = price;
  }
}

/** Asks the host for the prices that the chart shows, if they are new. Those that it refuses go back. */
export function requestChange(
  object: OrderObject | DealObject,
  tickSize: number,
  environment: ChartEnvironment,
  onAnswer: () => void,
): void {
  object.roundPrices((price) => roundToTick(price, tickSize));
  object.requestPending = object.isChanged();
  if (!object.requestPending) {
    object.restore();
    return;
  }
  const settle = (isTaken: boolean) => {
    object.requestPending = false;
    if (isTaken) object.confirm();
    else object.restore();
    onAnswer();
  };
  const callback = {
    onFinished: () => settle(true),
    onError: () => {
      environment.getLogger().debug(`editTradingObject onError: ${object.id}`);
      settle(false);
    },
  };
  if (object instanceof OrderObject) environment.modifyOrder(object, callback);
  else environment.modifyDealStops(object.id, object, callback);
}
