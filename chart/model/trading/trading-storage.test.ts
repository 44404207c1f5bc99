/*
 * Checks how the storage of orders and deals matches objects by id and kind, merges what the page
 * sends, and keeps label positions. Before each test both the stored positions and the chart are
 * new; a test that calls `newChart` again gets a second chart over the same positions.
 */
import { MapPropertyStorage } from '../environment';
import { DealObject, OrderObject } from './trading-objects';
import { TradingStorage } from './trading-storage';

/**
 * The id must not be 0, which equals no other: a second `put` would then add an object instead of
 * updating the first.
 */
const order = (values: Partial<OrderObject>) => Object.assign(new OrderObject(), { id: 5n, ...values });
const deal = (values: Partial<DealObject>) => Object.assign(new DealObject(), { id: 5n, ...values });

let positions: MapPropertyStorage;
let storage: TradingStorage;
const newChart = () =>
  new TradingStorage({ environment: { getPropertyStorage: () => positions } }, () => undefined);

beforeEach(() => {
  positions = new MapPropertyStorage();
  storage = newChart();
});

it('an order and a deal may have the same id, and ids count to the last digit', () => {
  // As plain numbers, 2^53 and 2^53 + 1 would be the same value, and the two orders would merge.
  // The fourth `put` updates the second order where it stands, hence 1, 4, 3.
  storage.put(order({ id: 2n ** 53n, price: 1 }));
  storage.put(order({ id: 2n ** 53n + 1n, price: 2 }));
  storage.put(deal({ id: 2n ** 53n, price: 3 }));
  storage.put(order({ id: 2n ** 53n + 1n, price: 4 }));
  expect(storage.objects.map(({ price }) => price)).toEqual([1, 4, 3]);
  storage.remove(2n ** 53n, true);
  expect(storage.objects.map(({ price }) => price)).toEqual([4, 3]);
});

it('the page changes all but side and kind of an order', () => {
  storage.put(order({ side: 1, orderType: 2, price: 10, volume: 1 }));
  storage.put(order({ side: 2, orderType: 3, price: 11, volume: 2 }));
  expect(storage.objects).toMatchObject([
    { side: 1, orderType: 2, price: 11, volume: 2, confirmedPrice: 11 },
  ]);
});

it('prices that the user is moving stay under the finger', () => {
  storage.put(deal({ takeProfit: 12, takeProfitResult: '20' }));
  const [held] = storage.objects as [DealObject];
  Object.assign(held, { editing: true, takeProfit: 14, takeProfitResult: '0' });
  // During editing the profit is taken over, but 13 only becomes the confirmed price, which
  // `restore` brings back below.
  storage.put(deal({ profit: '7', takeProfit: 13, takeProfitResult: '30' }));
  expect(held).toMatchObject({ profit: '7', takeProfit: 14, takeProfitResult: '0' });
  held.restore();
  expect(held).toMatchObject({ takeProfit: 13, takeProfitResult: '30' });
  held.editing = false;
  storage.put(deal({}));
  expect(held.takeProfit).toBe(0);
});

it('a label stays where the user put it until its object is gone', () => {
  storage.put(order({}));
  storage.objects[0].labelPosition = 1 / 3;
  storage.keepPosition(storage.objects[0]);
  storage.clear(true);
  storage.put(order({}));
  // `clear` leaves the stored position, rounded to eight decimals, for the order that returns;
  // `remove` deletes it.
  expect(storage.objects[0].labelPosition).toBe(0.33333333);
  storage.remove(5n, true);
  storage.put(order({}));
  expect(storage.objects[0].labelPosition).toBe(0.1);
});

it('a new chart forgets the labels of the one before, and nothing else', () => {
  // Only an `o` or `d` followed by nothing but digits is a label's key. `o5` goes too, because the
  // first `put` prunes before its order is in the list.
  for (const key of ['o5', 'd7', 'o12x', 'x12', 'b.e']) positions.set(key, '0.5');
  newChart().put(order({}));
  expect(positions.keys().map((key) => positions.getObj(key))).toEqual([null, null, '0.5', '0.5', '0.5']);
});
