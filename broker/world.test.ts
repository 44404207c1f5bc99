/*
 * Builds whole worlds from a seed and a fixed moment and checks what their accounts hold: that the
 * same start gives the same records, that balances agree with the bookings behind them, and that
 * the first account has enough of everything to fill lists. Each call of `world` makes a fresh
 * one, so a test may change its own.
 */
import { transfer } from './accounts/accounts';
import { World } from './world';

const noon = Date.UTC(2026, 11, 22, 12);
const world = (seed = 'seed') => new World(seed, noon, new Set());
/**
 * Reduces a world to balances and plain field values, which `toEqual` can compare.
 */
const told = ({ accounts }: World) =>
  [...accounts.books.values()].map(({ balance, trades, pastOrders, deals, payments }) => [
    balance,
    ...[...trades, ...pastOrders, ...deals.values(), ...payments].map((record) => record.backingObject),
  ]);

it('is the same world for the same seed and moment, and another one for another seed', () => {
  expect(told(world())).toEqual(told(world()));
  expect(told(world())).not.toEqual(told(world('another seed')));
});

it('gives every account a balance that is the sum of its past', () => {
  for (const book of world().accounts.books.values()) {
    const booked = [
      ...book.trades.map((trade) => trade.netProfit!.value),
      ...book.payments.map((payment) => payment.grossPayment!.value),
      ...book.transactions.map((transaction) => transaction.value!),
    ];
    // Compared to six decimals, because adding fractions in floating point leaves tiny remainders.
    expect(booked.reduce((sum, value) => sum + value, 0)).toBeCloseTo(book.balance, 6);
    if (booked.length) expect(book.balance).toBeGreaterThan(0);
  }
});

it('tells two transfers of the same moment apart', () => {
  const [book] = world().accounts.books.values();
  // Same account, amount, moment and text: nothing but the id can differ.
  for (let i = 0; i < 2; i++) transfer(book!, 5, noon, 'Bank transfer');
  const ids = book!.transactions.map(({ id }) => id!.toHexString());
  expect(new Set(ids).size).toBe(ids.length);
});

it('gives the trader pages of everything', () => {
  const [main] = world().accounts.books.values();
  const { trades, pastOrders, payments, transactions, deals, orders } = main!;
  expect(Math.min(trades.length, pastOrders.length, payments.length)).toBeGreaterThan(25);
  expect(transactions.length).toBeGreaterThan(10);
  // As a set, so each status has to occur and no other may.
  expect(new Set(pastOrders.map(({ status }) => status))).toEqual(
    new Set(['filled', 'canceled', 'rejected']),
  );
  expect([deals.size, orders.size]).toEqual([5, 3]);
});
