import { decimalText } from '@core/text/number-text';
import type { OrderStatus } from '@sdk/trading/enums';
import type { Order } from '@sdk/trading/order';
import { signOf } from '../../common/pips';
import { commissionSign, typedNumber } from '../form/model';
import type { OrderDraft } from '../form/order-form';
import { OrderResultState } from '../order-enums';

/** A translation key with its parameters. */
interface Sentence {
  readonly key: string;
  readonly values: Record<string, unknown>;
}

/** What the confirmation turns into. `status` and `button` are translation keys. */
export interface OrderResult {
  readonly state: OrderResultState;
  readonly status: string;
  readonly button: string;
  /** What the order takes from the account, and what for. */
  readonly bodyPrice?: string;
  readonly bodyVolume?: string;
  readonly bodyPrimaryText?: Sentence;
  readonly bodySecondaryText?: Sentence;
}

const toOrders = 'orders.flow.buttonText.go-to-orders';

/** Also what is shown when no answer came: in both cases the list of orders tells what holds. */
export const inExecution: OrderResult = {
  state: OrderResultState.IN_EXECUTION,
  status: 'orders.flow.status.in-execution',
  button: toOrders,
};

type View = (order: Order, draft: OrderDraft, isCash: boolean) => OrderResult;
const results: Partial<Record<OrderStatus, View>> = {
  filled: (order, draft, isCash) => ({
    state: OrderResultState.FILLED,
    status: 'orders.flow.status.executed',
    button: 'orders.flow.buttonText.go-to-positions',
    ...body(order, draft, isCash),
    ...improvement(order, draft),
  }),
  active: (order, draft, isCash) =>
    // it waits for no price, only for its fill
    order.type === 'market'
      ? inExecution
      : {
          state: OrderResultState.ACTIVE,
          status: 'orders.flow.status.placed',
          button: toOrders,
          ...body(order, draft, isCash),
          bodySecondaryText: sentence('price-declared', draft, { declaredPrice: decimalText(order.price) }),
        },
  'in execution': () => inExecution,
  rejected: () => ended('orders.flow.status.rejected'),
  canceled: () => ended('orders.status.canceled'),
};

const ended = (status: string): OrderResult => ({
  state: OrderResultState.REJECTED,
  status,
  button: 'utils.back',
});

/** Nothing without a status: the command failed, and brought no order. */
export const orderResult = (order: Order, draft: OrderDraft, isCash: boolean) =>
  order.status ? results[order.status]?.(order, draft, isCash) : undefined;

const sentence = (name: string, { instrumentFeed }: OrderDraft, values: Sentence['values']): Sentence => ({
  key: `orders.flow.statusText.${name}`,
  values: { ...values, instrumentCcy: instrumentFeed?.instrument.currencyProfit },
});

function body({ contracts, instrument }: Order, draft: OrderDraft, isCash: boolean) {
  const { amount, cost, account } = draft;
  const total = typedNumber(amount.val) + commissionSign(draft, isCash) * (typedNumber(cost) || 0);
  return {
    bodyPrice: `${decimalText(total, account?.currencyDigits ?? 2)} ${amount.ccy}`,
    bodyVolume: `${decimalText(contracts)} ${instrument}`,
  };
}

/** What a fill at a better price than the order's has brought. A price is for a unit, and a contract may hold many. */
function improvement({ direction, price, filledPrice, volume, contracts }: Order, draft: OrderDraft) {
  if (!price || !filledPrice) return {};
  const gain = (price.value - filledPrice.value) * signOf(direction);
  if (gain <= 0) return {};
  const amount = decimalText(gain * (volume || contracts || 0), Math.max(price.digits, 0));
  return {
    ...(typedNumber(amount) > 0 && { bodyPrimaryText: sentence('saved-how-much', draft, { amount }) }),
    bodySecondaryText: sentence('price-better-how-much', draft, {
      executionPrice: decimalText(filledPrice),
      declaredPrice: decimalText(price),
    }),
  };
}
