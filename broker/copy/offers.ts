import { fill } from '@core/codec/record';
import { CopyTradeOffer } from '@sdk/trading/copy-trade';
import { CopyTradeCommissionScheme, CopyTradeOfferStatus as Status } from '@sdk/trading/enums';
import { DAY, SECOND } from '../market/schedule';
import { refusal } from '../server/answers';

/** In seconds, like the period of an offer. */
export const WEEK = (7 * DAY) / SECOND;

/** The share of a follower's gain that goes to the trader, in percent. */
export const feeOf = ({ scheme, commissionRate }: CopyTradeOffer) =>
  scheme === CopyTradeCommissionScheme.PerformanceFee ? commissionRate! : 0;

/** All offers that were ever made. An account has one Active at most, and one Planned beside it. */
export class Offers {
  readonly all: CopyTradeOffer[] = [];

  of(accountId: number | null, status: Status): CopyTradeOffer | undefined {
    return this.all.find((offer) => offer.accountId === accountId && offer.status === status);
  }

  /** Adds an offer, or changes the one that the request names. */
  set(request: CopyTradeOffer, time: number): void {
    const offer = request.id ? this.changeable(request) : this.added(request, time);
    if (request.id && request.status === Status.Canceled) offer.status = Status.Canceled;
    offer.scheme = request.scheme ?? offer.scheme;
    offer.commissionType = request.commissionType ?? offer.commissionType;
    offer.commissionRate = request.commissionRate ?? offer.commissionRate;
    offer.period = request.period || offer.period;
    offer.to = offer.from! + offer.period! * SECOND;
    offer.modified = time;
  }

  /** Begins the next period of every offer whose own is over, after `settle` has seen the one that ends. */
  renew(time: number, settle: (offer: CopyTradeOffer) => void): void {
    for (const ended of this.all) {
      if (ended.status !== Status.Active || ended.to! > time) continue;
      settle(ended);
      const from = ended.to!;
      const next = this.of(ended.accountId, Status.Planned) ?? ended;
      ended.status = Status.Done;
      Object.assign(next, { status: Status.Active, from, to: from + next.period! * SECOND });
    }
  }

  private changeable({ id, accountId }: CopyTradeOffer): CopyTradeOffer {
    const offer = [Status.Active, Status.Planned]
      .map((status) => this.of(accountId, status))
      .find((one) => one?.id === id);
    if (!offer) throw refusal('This offer can no longer be changed.');
    return offer;
  }

  private added({ accountId, status }: CopyTradeOffer, time: number): CopyTradeOffer {
    const active = this.of(accountId, Status.Active);
    if (active && status !== Status.Planned) throw refusal('This account has an offer already.');
    if (active && this.of(accountId, Status.Planned))
      throw refusal('A change of this offer is planned already.');
    const offer = fill(CopyTradeOffer, {
      id: this.all.length + 1,
      accountId,
      status: active ? Status.Planned : Status.Active,
      scheme: CopyTradeCommissionScheme.NoCommission,
      commissionType: 0,
      commissionRate: 0,
      period: WEEK,
      affiliateProgram: false,
      from: active?.to ?? time,
    });
    this.all.push(offer);
    return offer;
  }
}
