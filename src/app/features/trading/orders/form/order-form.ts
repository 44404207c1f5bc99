/*
 * Builds the empty order form and derives the draft and patch types from it, so a control added
 * here appears in both. What the client types lies in the same group as what the market, the
 * account and the server supply: one raw value is the whole draft, and one patch can write any
 * part. Just the levels get their validator here; `OrderFormBase` attaches the others.
 */
import { FormControl, FormGroup } from '@angular/forms';
import type { Account } from '@sdk/accounts/account';
import type { Direction, OrderType } from '@sdk/trading/enums';
import type { QuoteModel } from '@store/quotes/model';
import { tpSlPriceValidator } from '../../common/level.validators';
import { OrderExpiration, TpSlLockKind } from '../order-enums';
import type { TradedInstrument } from '../order.service';

/**
 * With `nonNullable`, a reset returns to the initial value instead of null. `toggleLevel` needs
 * this: resetting with only `checkbox` empties price and pips and puts the lock back on PIPS.
 */
const holding = <Value>(value: Value) => new FormControl(value, { nonNullable: true });
const empty = <Value = string>() => holding<Value | null>(null);

/**
 * `lastVisited` tells whether the price or the distance stays when the market moves. The validator
 * sits on the group, so its failure marks the level as a whole invalid.
 */
const level = () =>
  new FormGroup(
    {
      checkbox: holding(false),
      price: empty(),
      pips: empty(),
      lastVisited: holding<TpSlLockKind>(TpSlLockKind.PIPS),
    },
    tpSlPriceValidator,
  );

export const createOrderForm = () =>
  new FormGroup({
    instrumentFeed: empty<TradedInstrument>(),
    account: empty<Account>(),
    prices: new FormGroup({ sell: empty(), buy: empty() }),
    direction: holding<Direction>('buy'),
    type: holding<OrderType>('market'),
    expiration: new FormGroup({
      checkbox: holding(false),
      value: holding<OrderExpiration>(OrderExpiration.GTC),
    }),
    volume: new FormGroup({
      val: empty(),
      contractName: empty(),
      minStep: empty<number>(),
      minContracts: empty<number>(),
      maxContracts: empty<number>(),
      /** So much only makes smaller what the account holds the other way round. */
      closable: empty<number>(),
    }),
    amount: new FormGroup({
      val: empty(),
      ccy: empty(),
      minOrderMargin: empty<number>(),
      maxOrderMargin: empty<number>(),
      enoughFunds: empty<boolean>(),
    }),
    price: new FormGroup({
      val: empty(),
      ccy: empty(),
      minStep: empty<number>(),
      quote: empty<QuoteModel>(),
    }),
    takeProfit: level(),
    stopLoss: level(),
    /** The free margin. */
    margin: empty(),
    /** The commission. */
    cost: empty(),
    leverage: empty<number>(),
    /** Which of the two the client gives; the server works out the other. */
    capture: new FormGroup({ lastVisited: holding<'volume' | 'amount'>('volume') }),
    buttonDetails: new FormGroup({ primaryText: empty(), secondaryText: empty() }),
  });

export type OrderFormGroup = ReturnType<typeof createOrderForm>;
/**
 * The raw value includes disabled controls, so no key of a draft is optional.
 */
export type OrderDraft = ReturnType<OrderFormGroup['getRawValue']>;
/** A part of the form to write. */
export type OrderPatch = Parameters<OrderFormGroup['patchValue']>[0];
