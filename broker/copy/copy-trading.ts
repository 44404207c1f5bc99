/*
 * Ties together who offers, who follows and what is owed. A subscription is checked, stored and
 * then told to a listener, while deals reach the followers through the copier, which the desk's
 * positions call. A step first renews the offers, which leads to the fees of finished periods, and
 * then lets the traders deal. Offers, strategies and subscriptions go by account number, so they
 * can exist before the account of a roster trader does.
 */
import { fill } from '@core/codec/record';
import { AccountType } from '@sdk/accounts/account';
import { CopyTradeAccount, CopyTradeOffer, CopyTradeSubscription } from '@sdk/trading/copy-trade';
import type { Deal } from '@sdk/trading/deal';
import {
  CopyTradeCommissionScheme as Scheme,
  CopyTradeCommissionType,
  CopyTradeOfferStatus,
  CopyTradeStatus,
} from '@sdk/trading/enums';
import { TransactionOrigin } from '@sdk/wallet/wallet';
import type { AccountBook } from '../accounts/account-book';
import { transfer } from '../accounts/accounts';
import { cents } from '../accounts/money';
import { rateOf } from '../market/rates';
import { midnightOf, utcOf } from '../market/schedule';
import { refusal } from '../server/answers';
import type { Exchange } from '../exchange';
import { Copier } from './copier';
import { Dealing } from './dealing';
import { netOf } from './figures';
import { Offers, WEEK, feeOf } from './offers';
import { descriptionOf, roster, type Character } from './roster';
import { Subscriptions } from './subscriptions';
import { openTraderAccount } from './trader-past';

const isRealHedging = (book: AccountBook) => book.account.type === AccountType.AT_REAL_CFD && !book.isNetting;
/**
 * Both this and mayOffer demand a real account that isn't netting; the flag for the one role says
 * nothing about the other.
 */
export const mayFollow = (book: AccountBook) =>
  isRealHedging(book) && !!book.account.canReceiveCopyTradeSignal;
export const mayOffer = (book: AccountBook) =>
  isRealHedging(book) && !!book.account.canProvideCopyTradeSignal;

/** Traders, their offers and their followers. A trader is an account with an Active offer, a client's too. */
export class CopyTrading {
  readonly offers = new Offers();
  readonly subscriptions = new Subscriptions();
  /** The traders that an account has marked, by its number. */
  readonly favorites = new Map<number, Set<number>>();
  readonly copier: Copier;
  readonly dealing: Dealing;
  /** Hears that an account's list of the subscriptions of one status has changed. */
  onListChange?: (investor: AccountBook, status: CopyTradeStatus) => void;
  private readonly strategies = new Map<number, CopyTradeAccount>();
  /**
   * Midnight of the day on which the world started. It is kept so that a past made late begins
   * from the same day as one made at once.
   */
  private readonly firstDay: number;

  constructor(private readonly exchange: Exchange) {
    // Has to be set before the roster is introduced, whose offers start on this day. Introducing
    // works with numbers alone and opens no account.
    this.firstDay = midnightOf(exchange.market.time);
    this.copier = exchange.desk.positions.listener = new Copier(exchange, this);
    this.dealing = new Dealing(exchange, this);
    for (const character of roster.values()) this.introduce(character);
  }

  /**
   * Asks for the book of each Active trader, so the first call may have to create many pasts.
   */
  get traders(): AccountBook[] {
    return this.offers.all
      .filter(({ status }) => status === CopyTradeOfferStatus.Active)
      .map(({ accountId }) => this.book(accountId!));
  }

  trader(id: number | null): AccountBook | undefined {
    // The offer is looked up first, so a number without an Active offer gives undefined and never
    // reaches book, which could not make an account for a stranger.
    return this.offers.of(id, CopyTradeOfferStatus.Active) && this.book(id!);
  }

  /** The pasts of the roster cost several times the rest of the world: each is made when it is first asked for. */
  book(id: number): AccountBook {
    return (
      this.exchange.accounts.books.get(id) ?? openTraderAccount(this.exchange, roster.get(id)!, this.firstDay)
    );
  }

  strategyOf(accountId: number): CopyTradeAccount {
    // The blank is not stored: an account that has set nothing gets a new one with each call.
    const blank = { accountId, strategy: '', strategyDesc: '', ratingEnabled: false, minEquityUsd: 0 };
    return this.strategies.get(accountId) ?? fill(CopyTradeAccount, blank);
  }

  /** What the request leaves out stays as it was. */
  setStrategy(request: CopyTradeAccount): void {
    const { backingObject } = this.strategyOf(request.accountId!);
    this.strategies.set(
      request.accountId!,
      new CopyTradeAccount({ ...backingObject, ...request.backingObject }),
    );
  }

  subscribe(investor: AccountBook, request: CopyTradeSubscription): void {
    const { trader } = request;
    // Read before the new state is stored, both to know whether the subscription is new and to
    // tell of the list that it leaves.
    const before = this.subscriptions.statusOf(investor.id, trader);
    // Leaving is not checked, so a follower can go even when the trader no longer has an offer.
    if (request.status !== CopyTradeStatus.Unset)
      this.check(investor, trader!, before === CopyTradeStatus.Unset);
    this.subscriptions.set(request);
    // The Set makes one notice of two equal statuses. From Active to Paused, the Active list is
    // told first and the Paused one second.
    for (const status of new Set([before, this.subscriptions.statusOf(investor.id, trader)])) {
      this.onListChange?.(investor, status);
    }
  }

  equityUsd(book: AccountBook): number {
    const { balance, profit } = this.exchange.desk.positions.figuresOf(book);
    return this.exchanged(balance!.value + profit!.value, book.currency, 'USD');
  }

  /** What an account's copies of a trader have brought, the open ones too. */
  earnedUsd(investor: AccountBook, traderId: number): number {
    // Open deals are valued at the present price and join the closed ones; the sum is made in the
    // account's currency and exchanged once.
    const open = [...investor.deals.values()].map((deal) => this.exchange.desk.positions.valueNow(deal));
    return this.exchanged(netOf(copiesOf([...open, ...investor.trades], traderId)), investor.currency, 'USD');
  }

  step(): void {
    // Fees come before the traders' new deals of the same step.
    this.offers.renew(this.exchange.market.time, (offer) => this.chargeFees(offer));
    this.dealing.step();
  }

  private check(investor: AccountBook, traderId: number, isNew: boolean): void {
    if (investor.id === traderId) throw refusal('An account can’t follow its own strategy.');
    if (!mayFollow(investor)) throw refusal('This account may not follow a trader.');
    if (!this.trader(traderId)) throw refusal('This trader has no offer.');
    const least = this.strategyOf(traderId).minEquityUsd!;
    // The least equity is asked of a newcomer alone: with a minimum of 500, a follower who has
    // fallen to 400 can still pause or resume.
    if (isNew && this.equityUsd(investor) < least) {
      throw refusal(`This trader asks for an equity of at least ${least} USD.`);
    }
  }

  private chargeFees(offer: CopyTradeOffer): void {
    const traderId = offer.accountId!;
    const { market, accounts, desk } = this.exchange;
    // Subscriptions of any status count here, so a follower who has left still pays for copies
    // closed during the period.
    for (const { investor } of this.subscriptions.to(traderId)) {
      const payer = accounts.books.get(investor!);
      // The start is excluded and the end included, so a deal closed exactly where two periods
      // meet belongs to one of them.
      const closed = copiesOf(payer?.trades ?? [], traderId).filter(
        ({ closeTime }) => utcOf(closeTime!) > offer.from! && utcOf(closeTime!) <= offer.to!,
      );
      // A net gain of 250 at 20% makes a fee of 50. Losses are set against gains first, and a fee
      // of 0 or less is dropped by the next line.
      const fee = cents((netOf(closed) * feeOf(offer)) / 100);
      if (!payer || fee <= 0) continue;
      const { strategy, commissionAccountId } = this.strategyOf(traderId);
      // A commission account of 0, or none, sends the fee to the trader's own account.
      const payee = this.book(commissionAccountId || traderId);
      const lines = [
        [payer, -fee, `Performance fee for ${strategy}`],
        [payee, this.exchanged(fee, payer.currency, payee.currency), `Performance fee from ${payer.id}`],
      ] as const;
      // The payer is charged in his currency, and the payee gets the amount exchanged into his
      // own. The figures are reported after the transfer, so that they hold the new balance.
      for (const [book, value, comment] of lines) {
        transfer(book, value, market.time, comment, TransactionOrigin.CopyTradeCommission);
        desk.positions.reportFigures(book);
      }
    }
  }

  private exchanged(amount: number, from: string, to: string): number {
    // At a bid of 1.1, 10 000 EUR become 11 000 USD. Where rateOf has no answer the amount keeps
    // its number.
    return cents(amount * (rateOf(this.exchange.market, from, to)?.bid ?? 1));
  }

  private introduce(character: Character): void {
    const { id: accountId, strategy, minEquityUsd, fee, weeks, followers } = character;
    const strategyDesc = descriptionOf(character);
    this.setStrategy(
      fill(CopyTradeAccount, { accountId, strategy, strategyDesc, minEquityUsd, ratingEnabled: true }),
    );
    // For a trader without a fee this is the 0 itself, and spreading a number adds no fields to
    // the offer.
    const conditions = fee && {
      scheme: Scheme.PerformanceFee,
      commissionType: CopyTradeCommissionType.Percent,
      commissionRate: fee,
      period: weeks * WEEK,
    };
    this.offers.set(fill(CopyTradeOffer, { accountId, ...conditions }), this.firstDay);
    // his colleagues watch him with paused subscriptions, which leave their own figures alone
    for (const investor of [...roster.keys()].filter((id) => id !== accountId).slice(0, followers)) {
      // Stored directly: subscribe would check the investor's equity, and so need the accounts of
      // the whole roster.
      this.subscriptions.set(
        fill(CopyTradeSubscription, { investor, trader: accountId, status: CopyTradeStatus.Paused }),
      );
    }
  }
}

const copiesOf = (deals: readonly Deal[], traderId: number) =>
  deals.filter(({ signalTraderId }) => signalTraderId === traderId);
