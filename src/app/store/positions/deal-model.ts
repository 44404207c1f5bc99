import { createFromNumber, type Decimal } from '@core/codec/decimals';
import { unrounded } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { decimalText } from '@core/text/number-text';
import { Deal } from '@sdk/trading/deal';

/** What a row of deals can show. */
export enum DealViewType {
  NETPROFIT = 'netProfit',
  PROFITABILITYPCT = 'profitabilityPct',
  CLOSETIME = 'closeTime',
}

/** An open deal tells of its profit, any other of how it ended. */
export interface DealInfo
  extends Pick<Deal, 'id' | 'openTime'>, Partial<Pick<Deal, 'status' | 'closeTime' | 'comment'>> {
  conversionPrice: Decimal | null;
  instrumentProfit?: Decimal;
  instrumentProfitCcy?: string | null;
  openCR?: Decimal | null;
  takeProfitPrice?: Decimal | null;
  stopLossPrice?: Decimal | null;
}

/** A deal with the figures that follow the market. It is never changed: a new price makes a new one. */
export class DealModel extends record(Deal.fields, {
  closePrice: unrounded(Deal.fields.closePrice),
  profit: unrounded(Deal.fields.profit),
  netProfit: unrounded(Deal.fields.netProfit),
}) {
  primaryValueViewType = DealViewType.NETPROFIT;
  secondaryValueViewType = DealViewType.PROFITABILITYPCT;
  /** A deal copied from another trader, which the client has to release before changing it. */
  editProtected = this.isTandix && !this.isModified;
  /** The profit in the account's currency; absent until a first price has come. */
  convertedProfit: Decimal | undefined;
  /** What the deal would bring at its take profit and its stop loss, if it has them. */
  netTakeProfit: Decimal | undefined;
  netStopLoss: Decimal | undefined;

  /** The same deal with other values. */
  with(values: Partial<DealModel>): DealModel {
    const { backingObject, ...known } = this;
    return Object.assign(new DealModel({ ...backingObject }), known, values);
  }

  /** Copied from another trader's deal. */
  get isTandix(): boolean {
    return isCopiedDeal(this);
  }

  get isModified(): boolean {
    return !!(this.takeProfit?.value || this.stopLoss?.value || this.trail?.value);
  }

  /** Signed, with two digits. */
  get profitabilityPct(): string {
    const invested = (this.volume ?? 0) * (this.openPrice?.value ?? 0) * (this.oPCR ?? 1);
    const percent = invested ? ((this.netProfit?.value ?? 0) / invested) * 100 : 0;
    return (percent > 0 ? '+' : '') + decimalText(createFromNumber(percent, 2));
  }

  /** In the instrument's profit currency. */
  get profitInstrument(): number {
    return this.status === 'open'
      ? gainAt(this, this.closePrice?.value ?? 0)
      : (this.instrumentProfit?.value ?? 0);
  }

  /** The rows under the money table. */
  get info(): DealInfo {
    const { id, openTime } = this;
    const conversionPrice = rateDecimal(this.profitCR);
    if (this.status !== 'open') {
      return {
        id,
        openTime,
        status: this.status,
        closeTime: this.closeTime,
        conversionPrice,
        takeProfitPrice: this.takeProfit,
        stopLossPrice: this.stopLoss,
        comment: this.comment,
      };
    }
    return {
      id,
      openTime,
      instrumentProfit: createFromNumber(this.profitInstrument, this.instrumentProfit?.digits),
      instrumentProfitCcy: this.profitCurrency,
      ...(this.isMVBasedProfit && { openCR: rateDecimal(this.oPCR) }),
      conversionPrice,
    };
  }

  /** The money table. */
  get priceInfo() {
    return {
      id: this.id,
      status: this.status,
      openPrice: this.openPrice,
      closePrice: this.closePrice,
      netProfit: this.netProfit,
      accountProfit: this.convertedProfit ?? this.profit,
      cost: this.commission,
      interest: this.swap,
      ccy: this.accountCurrency,
    };
  }
}

export const isCopiedDeal = (deal: Pick<Deal, 'signalTraderId' | 'signalOpeningOrderId' | 'signalDealId'>) =>
  !!(deal.signalTraderId && deal.signalOpeningOrderId && deal.signalDealId);

/** What an open deal has gained at that price, in the instrument's profit currency. */
export function gainAt({ direction, openPrice, volume }: Deal, price: number): number {
  const difference = price - (openPrice?.value ?? 0);
  return (direction === 'buy' ? difference : -difference) * (volume ?? 0);
}

const rateDecimal = (rate: number | null) => (rate === null ? null : createFromNumber(rate, 8));
