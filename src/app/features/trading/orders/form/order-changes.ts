/*
 * Brings an order and the form down to the same five numbers, so that they can be compared name by
 * name. `fieldsOf` writes the order as form text, and `figuresOf` reads such text back into
 * numbers. An order that takes this way is rounded like the fields that show it, so rounding alone
 * doesn't count as a change. The expiration has no part in the text and is handed over as a
 * number.
 */
import type { Decimal } from '@core/codec/decimals';
import type { Order } from '@sdk/trading/order';
import { contractsOf } from '@store/orders/model';
import { formatToDigits } from '../../common/typed-numbers';
import { TpSlLockKind } from '../order-enums';
import { fieldText, typedNumber } from './model';
import type { OrderDraft } from './order-form';

/** What a client can change of a waiting order. */
export const changeable = ['volume', 'price', 'takeProfit', 'stopLoss', 'expiration'] as const;
export type Changeable = (typeof changeable)[number];
/** To compare: "1.50" and "1.5" are the same. */
export type Figures = Readonly<Record<Changeable, number>>;

/** A waiting order in the form's fields, its expiration apart; `digits` are those of its quote. */
export function fieldsOf(order: Order, digits: number) {
  // Null and 0 both mean no level: the field comes out unchecked, with no price.
  const level = (price: Decimal | null) =>
    price && price.value > 0
      ? { checkbox: true, price: formatToDigits(price.value, digits), lastVisited: TpSlLockKind.VALUE }
      : { checkbox: false, price: null, pips: null, lastVisited: TpSlLockKind.PIPS };
  return {
    volume: { val: fieldText(contractsOf(order)) },
    price: { val: order.price && formatToDigits(order.price) },
    takeProfit: level(order.takeProfit),
    stopLoss: level(order.stopLoss),
  };
}

type Level = Pick<OrderDraft['takeProfit'], 'checkbox' | 'price'>;
/**
 * An unchecked level counts as 0, whatever text is left in its price.
 */
const levelFigure = ({ checkbox, price }: Level) => (checkbox ? typedNumber(price) : 0);

export const figuresOf = (
  { volume, price, takeProfit, stopLoss }: ReturnType<typeof fieldsOf>,
  expiration: number,
): Figures => ({
  volume: typedNumber(volume.val),
  price: typedNumber(price.val),
  takeProfit: levelFigure(takeProfit),
  stopLoss: levelFigure(stopLoss),
  expiration,
});

/**
 * Two NaN figures count as the same here, where `!==` would report a change.
 */
export const differ = (one: Figures, other: Figures, name: Changeable) => !Object.is(one[name], other[name]);
