// @vitest-environment jsdom
import type { CommandResultCallback } from '../../model/environment';
import type { SettingObject } from '../../model/settings/node';
import { moveStop } from '../../model/trading/price-changes';
import { DealObject, LimitType, OrderObject } from '../../model/trading/trading-objects';
import { chart } from '../../view/test-chart';

/**
 * A real instance, because the layer tells orders from deals with `instanceof`; a plain object
 * with the same fields would get no label.
 */
const order = (values: Partial<OrderObject>) => Object.assign(new OrderObject(), { side: 1, ...values });
const deal = (values: Partial<DealObject>) => Object.assign(new DealObject(), { side: 1, ...values });

/** Prices from 10 to 17 are in view; letters have no width. */
function open(objects: (OrderObject | DealObject)[], settings: SettingObject = {}) {
  // Puts the objects into a chart and draws it. Edits that the host is asked for are only noted
  // down, in the order in which they come.
  const { view, drawn, store, storage } = chart(settings);
  const edited: unknown[][] = [];
  view.environment.editOrder = (id) => void edited.push(['order', id]);
  view.environment.editDeal = (id) => void edited.push(['deal', id]);
  for (const object of objects) view.trading.put(object);
  // `hitTest` searches the items that the latest draw left behind, so the objects have to be in
  // place before this.
  drawn();
  const pane = view.mainPane!;
  // Truncated just as `draw` truncates it, so this is the very row that the label's item has.
  const rowOf = (price: number) => Math.trunc(pane.priceAxis.valueToY(price));
  return { view, drawn, store, storage, edited, pane, rowOf };
}

// Takes the spies off `isTouchInput` again, so that one test's finger does not reach into the
// next.
afterEach(() => vi.restoreAllMocks());

describe('labels for fingers', () => {
  const phone = { hp: { mm: { y: 1 } } };

  it('open what they belong to', () => {
    // The order's id is one above 2 to the 53rd, which a number cannot hold: an id converted on
    // its way to the host would come out as a neighbour. The stop at 13 belongs to deal 7, so that
    // id is expected twice.
    const objects = [order({ id: 2n ** 53n + 1n, price: 12 }), deal({ id: 7n, price: 14, stopLoss: 13 })];
    const { pane, edited, rowOf } = open(objects, phone);
    // A miss throws nothing here; it shows as an entry lacking from `edited`.
    for (const price of [12, 13, 14]) pane.hitTest(55, rowOf(price))?.onClick?.(55, rowOf(price));
    expect(edited).toEqual([
      ['order', 2n ** 53n + 1n],
      ['deal', 7n],
      ['deal', 7n],
    ]);
  });

  it('are hit by a finger beside them, but not by the mouse', () => {
    const { view, pane, rowOf } = open([order({ id: 1n, price: 12 })], phone);
    // 17 rows below the line is outside the label itself but within the margin that `contains`
    // adds when it widens.
    const isHit = () => pane.hitTest(55, rowOf(12) + 17)?.isTradingObject ?? false;
    expect(isHit()).toBe(false);
    // Nothing is drawn in between: the same items are searched, and only the second, wider pass of
    // `hitTest` is new.
    vi.spyOn(view.input, 'isTouchInput', 'get').mockReturnValue(true);
    expect(isHit()).toBe(true);
  });

  it('are not hit in place of the one that the finger is on', () => {
    // Opened empty at first, because the price that lies 16 rows below 12 can only be worked out
    // from the axis of an open chart.
    const { view, pane, edited, rowOf } = open([], phone);
    const below = pane.priceAxis.yToValue(rowOf(12) + 16);
    view.trading.put(order({ id: 1n, price: 12 }));
    view.trading.put(order({ id: 2n, price: below }));
    // Both orders were put after `open` had drawn, and `hitTest` knows labels only from a draw
    // that saw them.
    view.resize(640, 400);
    vi.spyOn(view.input, 'isTouchInput', 'get').mockReturnValue(true);
    // From top to bottom: above the first label, on each of the two lines, and below the second
    // label. The first point is 12 rows from the first line but 28 from the second, so the nearer
    // one gets it. On a line the exact hit wins before any margin counts.
    for (const y of [rowOf(12) - 12, rowOf(12), rowOf(below), rowOf(below) + 12])
      pane.hitTest(55, y)?.onClick?.(55, y);
    expect(edited.map(([, id]) => id)).toEqual([1n, 1n, 2n, 2n]);
  });

  // What is expected is whether the order is hit, then whether the deal is.
  it.each([
    ['orders are off', { so: { y: 0 } }, [false, true]],
    ['deals are off', { sd: { y: 0 } }, [true, false]],
  ])('are missing when %s', (_name, switches, expected) => {
    // Both have id 1, so the case without deals also needs the storage to keep them apart: it
    // would find no order if the deal had taken its place.
    const objects = [order({ id: 1n, price: 12 }), deal({ id: 1n, price: 14, takeProfit: 13 })];
    const { pane, rowOf } = open(objects, { ...phone, g: { j: switches } });
    const isHit = (price: number) => pane.hitTest(55, rowOf(price))?.isTradingObject ?? false;
    expect([12, 14].map(isHit)).toEqual(expected);
    // The take profit at 13 has no switch of its own; it comes and goes with its deal.
    expect(isHit(13)).toBe(expected[1]);
  });

  it('of stops go with a deal that is out of view', () => {
    // The stop at 13 would be in view, but the deal at 20 is not, and `collectLabels` passes over
    // the whole object before it looks at its stops.
    const { pane, rowOf } = open([deal({ id: 1n, price: 20, stopLoss: 13 })], phone);
    expect(pane.hitTest(55, rowOf(13))?.isTradingObject).toBeUndefined();
  });
});

describe('in a terminal', () => {
  /** Takes hold of the label on the price's line, and answers what the host heard. */
  function hold(object: OrderObject | DealObject, price = object.price) {
    const opened = open([object]);
    const { view, pane, rowOf } = opened;
    const asked: { values: unknown; callback: CommandResultCallback }[] = [];
    // Neither of these answers. The callback is kept, so that a test decides when the host
    // replies, and the prices are read at the moment of asking, so that later moves do not change
    // what was noted.
    view.environment.modifyOrder = (order, callback) =>
      void asked.push({ values: (order as OrderObject).price, callback });
    view.environment.modifyDealStops = (_id, { takeProfit, stopLoss }, callback) =>
      void asked.push({ values: { takeProfit, stopLoss }, callback });
    // the arrow is the first part from the left
    const y = rowOf(price);
    // Goes along the row from the left to the first column that hits a label, and then 2 pixels
    // further in.
    const x = Array.from({ length: 500 }, (_, i) => i).find((x) => pane.hitTest(x, y)?.isTradingObject)! + 2;
    // The handler is fetched once and kept, so `drag` goes on with the same one even when the
    // chart has other items or another pane by then. Its distances count from the point of the
    // hold, not from the previous call: `drag(0, 0)` is back at the start.
    const label = pane.hitTest(x, y)!.dragHandler!;
    expect(label.startDrag(x, y)).toBe(true);
    return { ...opened, asked, x, y, drag: (dx: number, dy: number) => label.drag(x + dx, y + dy) };
  }

  // The direction is settled once either distance is above 5: 5 and 5 is no drag yet, 6 and 6 is
  // one, and a tie counts as horizontal.
  it.each([
    [4, 30, 'VERTICAL'],
    [30, 4, 'HORIZONTAL'],
    [6, 6, 'HORIZONTAL'],
    [5, 5, null],
  ])('a drag by %d, %d is %s', (dx, dy, direction) => {
    expect(hold(order({ id: 1n, price: 12 })).drag(dx, dy)).toBe(direction);
  });

  it('an order that is dropped where it was asks for nothing', () => {
    const { drag, pane, asked, view } = hold(order({ id: 1n, price: 12 }));
    drag(0, 30);
    // Back to the starting point, so the release finds the price that the order had before, and
    // there is nothing to ask for.
    drag(0, 0);
    pane.trading.onPointerUp(0, 0);
    expect(asked).toEqual([]);
    expect(view.trading.objects[0]).toMatchObject({ price: 12, editing: false, requestPending: false });
  });

  it('an order that was executed meanwhile asks for nothing', () => {
    const { drag, pane, asked, view } = hold(order({ id: 1n, price: 12 }));
    drag(0, 30);
    // Empties the storage in the middle of the drag, as if the order had gone; the release must
    // then cope with an object that is no longer there.
    view.trading.clear(true);
    pane.trading.onPointerUp(0, 0);
    expect(asked).toEqual([]);
  });

  it('a drag outlives the settings that change under it', () => {
    const { drag, asked, view } = hold(order({ id: 1n, price: 12 }));
    drag(0, 30);
    view.requestRebuild();
    drag(0, 60);
    // The pane is looked up again because a rebuild may have put another in place of the one that
    // `hold` returned. The release has to find the drag there, and to ask just once.
    view.mainPane!.trading.onPointerUp(0, 0);
    expect(asked).toHaveLength(1);
  });

  it('no price moves before the host has answered', () => {
    const { drag, pane, asked, view } = hold(order({ id: 1n, price: 12 }));
    drag(0, 30);
    pane.trading.onPointerUp(0, 0);
    const [{ values }] = asked;
    // The request is still open, so this move must leave the price at what was asked for.
    drag(0, 90);
    expect(view.trading.objects[0].price).toBe(values);
    asked[0].callback.onError('refused');
    // A refusal brings back the price from before the drag, not the last one asked for, and ends
    // the waiting.
    expect(view.trading.objects[0]).toMatchObject({ price: 12, requestPending: false });
  });

  it('a refused stop goes back with what the deal would have earned there', () => {
    // Held by the take profit's line at 16, not by the deal's own at 14.
    const held = hold(deal({ id: 1n, price: 14, takeProfit: 16, takeProfitResult: '20.00' }), 16);
    held.drag(0, 30);
    const [object] = held.view.trading.objects;
    // The result was worked out for 16, so it does not hold for the dragged price and is reset
    // until the matter is settled.
    expect(object).toMatchObject({ takeProfitResult: '0' });
    held.pane.trading.onPointerUp(0, 0);
    held.asked[0].callback.onError('refused');
    expect(object).toMatchObject({ takeProfit: 16, takeProfitResult: '20.00' });
  });

  it('a label that is moved aside keeps its place, and a deal its prices', () => {
    const { drag, pane, asked, storage } = hold(deal({ id: 1n, price: 14, stopLoss: 13 }));
    // Sideways only, so the release sends the host no stops; the label's new place goes to the
    // storage instead.
    drag(-100, 0);
    pane.trading.onPointerUp(0, 0);
    expect(asked).toEqual([]);
    expect(Number(storage.getObj('d1'))).toBeGreaterThan(0.2);
  });
});

describe('a drag with the market at 14', () => {
  // The rows set only the confirmed stops, so these are what has to tell `moveStop` which stop is
  // still free.
  const none = { confirmedTakeProfit: 0, confirmedStopLoss: 0 };
  const both = { confirmedTakeProfit: 18, confirmedStopLoss: 11 };

  // The market is at 14. With no stop yet, side and direction choose: for side 1, 16 becomes the
  // take profit and 12 the stop loss, for side 2 the other way round. With one stop set, the other
  // is taken whatever the direction, so 12 becomes a take profit. With both set, a drag of the
  // deal changes neither. A stop held by its own label moves even across the market, and its
  // result goes to '0'.
  it.each([
    ['of a buying deal up', { side: 1, ...none }, undefined, 16, { takeProfit: 16, stopLoss: 0 }],
    ['of a buying deal down', { side: 1, ...none }, undefined, 12, { takeProfit: 0, stopLoss: 12 }],
    ['of a selling deal up', { side: 2, ...none }, undefined, 16, { takeProfit: 0, stopLoss: 16 }],
    ['of a selling deal down', { side: 2, ...none }, undefined, 12, { takeProfit: 12, stopLoss: 0 }],
    ['of a deal without take profit', { ...none, confirmedStopLoss: 11 }, undefined, 12, { takeProfit: 12 }],
    ['of a deal without stop loss', { ...none, confirmedTakeProfit: 18 }, undefined, 16, { stopLoss: 16 }],
    ['of a deal with both', both, undefined, 16, { takeProfit: 0, stopLoss: 0 }],
    ['of a take profit', both, LimitType.TP, 12, { takeProfit: 12, takeProfitResult: '0' }],
    ['of a stop loss', both, LimitType.SL, 16, { stopLoss: 16, stopLossResult: '0' }],
  ])('%s', (_name, values, stopKind, price, expected) => {
    const moved = deal(values);
    moveStop(moved, stopKind, price, 14);
    expect(moved).toMatchObject(expected);
  });
});
