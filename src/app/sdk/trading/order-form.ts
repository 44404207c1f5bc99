import { decimal, double, text, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';
import type { Direction, OrderType } from './enums';

/** Asks what an order would cost, either by its contracts or by the money to be put in. */
export class OrderFormRequest extends record({
  accountId: uint(1),
  instrument: text(2),
  feedId: uint(3),
  direction: text<Direction>(4),
  contracts: double(5),
  orderMargin: decimal(6),
  type: text<OrderType>(7),
  price: decimal(8),
}) {}

export class OrderForm extends record({
  contracts: decimal(1),
  orderMargin: decimal(2),
  freeMargin: decimal(3),
  /** Negative when the funds do not suffice. */
  freeMarginAfter: decimal(4),
  commission: decimal(5),
  minContracts: double(6),
  maxContracts: double(7),
  contractsStep: double(8),
  minOrderMargin: decimal(9),
  maxOrderMargin: decimal(10),
  /** N of "1:N". */
  leverage: uint(11),
}) {}

/** In the account's currency. */
export class MarginCommission extends record({
  marginSell: decimal(1),
  commissionSell: decimal(2),
  marginBuy: decimal(3),
  commissionBuy: decimal(4),
}) {}

export class NewOrderCostInfo extends record({
  halfMarkup: decimal(1),
  interest: decimal(2),
  oPCR: decimal(3),
}) {}
