/*
 * Tests the order ticket's rules on two levels. The tables call the plain checks with hand-made
 * form values and compare the error's type and arguments. The last block builds a real form over a
 * real store, where the form's validator and the volume's async netting validator both write to
 * the volume's errors. Its tests change one control at a time, because which validator runs again
 * depends on the control that changed.
 */
import { TestBed } from '@angular/core/testing';
import { FormControl, FormGroup } from '@angular/forms';
import { provideStore, Store } from '@ngrx/store';
import { fill } from '@core/codec/record';
import { Instrument, TradeMode } from '@sdk/instruments/instrument';
import { Deal } from '@sdk/trading/deal';
import { ordersReducer } from '@store/orders/reducer';
import { addPositions } from '@store/positions/actions';
import { DealModel } from '@store/positions/deal-model';
import { positionsOf } from '@store/positions/model';
import { positionsReducer } from '@store/positions/reducer';
import { runtimeChecks } from '@store/runtime-checks';
import { checkAmount, checkPrice, checkVolume, type OrderFormValue } from './order-checks';
import { nettingVolumeValidator, validateOrderForm } from './order-form.validators';

type Part<Key extends keyof OrderFormValue> = Partial<OrderFormValue[Key]>;
/**
 * A limit order that passes the three checks; `values` replaces whole groups, so a price given
 * here has to bring its own `val`.
 */
const order = (values: Partial<OrderFormValue> = {}): OrderFormValue => ({
  type: 'limit',
  direction: 'buy',
  price: { val: '1' },
  amount: { val: '1' },
  volume: { val: '1' },
  ...values,
});

describe('the price of an order', () => {
  const quote = { decimalBid: 1.2345, decimalAsk: 1.2347 };
  // The step check forgives up to 1e-8: 1.234500005 is only 5e-9 off a step of 0.0001, while
  // 1.2347 lies 0.0001 off the nearest multiple of 0.0002. A price equal to the current one still
  // counts as waiting. Buy orders are held against the ask and sell orders against the bid.
  it.each<[OrderFormValue['type'], OrderFormValue['direction'], Part<'price'>, string | undefined, object?]>([
    ['limit', 'buy', { val: '0' }, 'required'],
    ['limit', 'buy', { val: 'x' }, 'required'],
    ['limit', 'buy', { val: '1.234500005', minStep: 0.0001 }, undefined],
    ['limit', 'buy', { val: '1,2347', minStep: '0.0002' }, 'pricestep', { 0: 0.0002 }],
    ['limit', 'buy', { val: '1.2347', quote }, undefined],
    ['limit', 'buy', { val: '1.2348', quote }, 'quote.limit.buy'],
    ['limit', 'sell', { val: '1.2344', quote }, 'quote.limit.sell'],
    ['limit', 'sell', { val: '1.2345', quote }, undefined],
    ['stop', 'buy', { val: '1.2346', quote }, 'quote.stop.buy'],
    ['stop', 'sell', { val: '1.2345', quote }, undefined],
    ['stop', 'sell', { val: '1.2346', quote }, 'quote.stop.sell'],
    ['market', 'buy', { val: '' }, undefined],
  ])('%s %s %j: %s', (type, direction, price, expected, args) => {
    const error = checkPrice(order({ type, direction, price: { val: '1', ...price } }));
    expect([error?.type, error?.args]).toEqual([expected, args]);
  });
});

it.each<[Part<'amount'>, string | undefined, object?]>([
  [{ val: '' }, 'required'],
  [{ val: '-1' }, 'invalid'],
  [{ val: '4', minOrderMargin: 5 }, 'amountmin', { 0: 4, 1: 5 }],
  [{ val: '4', minOrderMargin: 0, maxOrderMargin: 3 }, 'amountmax', { 0: 4, 1: 3 }],
  [{ val: '4', enoughFunds: false }, 'nofunds'],
  [{ val: '4', enoughFunds: true }, undefined],
])('an amount of %j: %s', (amount, expected, args) => {
  // Funds matter for market orders only. The default volume of 1 with nothing closable opens a
  // position, so `enoughFunds` decides the last two rows. A minimum of 0 means that there is none.
  const error = checkAmount(order({ type: 'market', amount: { val: '', ...amount } }));
  expect([error?.type, error?.args]).toEqual([expected, args]);
});

// Only volume beyond `closable` needs funds: 1 exceeds 0.5, but 0.5 does not exceed itself and
// passes although `enoughFunds` is false.
it.each([
  ['1', 'nofunds'],
  ['0.5', undefined],
])('an order of %s that closes 0.5 needs funds: %s', (val, expected) => {
  const amount = { val: '4', enoughFunds: false };
  expect(checkAmount(order({ type: 'market', amount, volume: { val, closable: 0.5 } }))?.type).toBe(expected);
});

// 0.15 lies 0.05 from the nearest multiple of 0.1 and is refused. 0.3 is not an exact multiple in
// binary floating point either, and passes only through the tolerance of the step check.
it.each<[Part<'volume'>, string | undefined, object?]>([
  [{ val: null }, 'required'],
  [{ val: '-1' }, 'invalid'],
  [{ val: '1', minContracts: 2 }, 'volumemin', { 0: 2 }],
  [{ val: '1', maxContracts: 0.5 }, 'volumemax', { 0: 0.5 }],
  [{ val: '0.15', minStep: 0.1 }, 'volumestep', { 0: 0.1 }],
  [{ val: '0.3', minStep: 0.1 }, undefined],
])('a volume of %j: %s', (volume, expected, args) => {
  const error = checkVolume(order({ volume: { val: '', ...volume } }));
  expect([error?.type, error?.args]).toEqual([expected, args]);
});

describe('the order form', () => {
  const instrument = fill(Instrument, {
    symbol: 'A',
    tradable: true,
    isTradingHours: true,
    tradeMode: TradeMode.TM_CLOSE_ONLY,
  });
  const control = <Value>(value: Value) => new FormControl<Value>(value, { nonNullable: true });

  /** A ticket on a netting account that has bought 5 of an instrument that can only be closed. */
  function ticket() {
    TestBed.configureTestingModule({
      providers: [provideStore({ orders: ordersReducer, positions: positionsReducer }, { runtimeChecks })],
    });
    const store = TestBed.inject(Store);
    const deal = fill(Deal, { id: '1', instrument: 'A', status: 'open', direction: 'buy', volume: 5 });
    const deals = new Map([['1', new DealModel(deal.backingObject)]]);
    // The positions have to be in the store before the volume is validated: the netting validator
    // takes the closable volume once and does not follow later changes.
    store.dispatch(addPositions({ deals, positions: positionsOf(deals.values()), accountId: 1, sortBy: 0 }));
    // Exactly the 5 that are held, so the ticket starts out valid. The price of 2 suits it too, as
    // a sell limit has to be at or above the bid of 1.
    const volume = control('5');
    const price = control('2');
    const form = new FormGroup(
      {
        type: control('limit'),
        direction: control('sell'),
        account: control({ nettingMode: true }),
        instrumentFeed: control({ instrument }),
        price: new FormGroup({
          val: price,
          minStep: control(0),
          quote: control({ decimalBid: 1, decimalAsk: 1 }),
        }),
        amount: new FormGroup({ val: control('1') }),
        volume: new FormGroup({ val: volume, minContracts: control(1) }),
      },
      { validators: validateOrderForm },
    );
    // Added afterwards because the validator needs the finished form. Adding it does not run it,
    // hence the update that follows.
    volume.addAsyncValidators(nettingVolumeValidator(store, form));
    volume.updateValueAndValidity();
    return { form, volume, price };
  }

  it('lets a position be closed, and no more than that', () => {
    const { form, volume } = ticket();
    expect(form.status).toBe('VALID');
    volume.setValue('5.5');
    expect([form.status, volume.errors]).toEqual([
      'INVALID',
      { volume: { type: 'nettingVolume', args: { 0: 5 } } },
    ]);
    // A change of the amount runs the form's validator but not the volume's own. The netting error
    // has to survive that, or the form would turn valid with 5.5 still in the volume.
    form.controls.amount.controls.val.setValue('2');
    expect(form.status).toBe('INVALID');
    volume.setValue('4');
    expect([form.status, volume.errors]).toEqual(['VALID', null]);
    // A buy could only close a sold position, and there is none, so the closable volume falls to
    // 0. The direction does not run the volume's async validator; the explicit update does.
    form.controls.direction.setValue('buy');
    volume.updateValueAndValidity();
    expect(volume.errors).toEqual({ volume: { type: 'nettingVolume', args: { 0: 0 } } });
  });

  it('keeps the objections of both checks apart', () => {
    const { form, volume } = ticket();
    const least = form.controls.volume.controls.minContracts;
    volume.setValue('6');
    // The form's error covers the netting error, which is remembered meanwhile. Lowering the
    // minimum to 1 brings it back without a new run of the netting check.
    least.setValue(10);
    expect(volume.errors).toEqual({ volume: { type: 'volumemin', args: { 0: 10 } } });
    least.setValue(1);
    expect(volume.errors).toEqual({ volume: { type: 'nettingVolume', args: { 0: 5 } } });
    volume.setValue('0');
    expect(volume.errors).toEqual({ volume: { type: 'required' } });
  });

  it('drops its word on the price for a market order, and no other', () => {
    const { form, price } = ticket();
    price.setValue('0.5');
    expect(price.errors).toEqual({ price: { type: 'quote.limit.sell' } });
    // An error under another key stands for one that a different validator has set; the form's
    // check may take away only its own `price` key.
    price.setErrors({ ...price.errors, pattern: true });
    form.controls.type.setValue('market');
    expect(price.errors).toEqual({ pattern: true });
    // Setting the value runs the control's own validators, of which it has none, and so clears the
    // error set by hand. The form then objects to the amount alone: a market order for 5 with
    // nothing marked closable needs funds.
    price.setValue('0.5');
    expect([price.errors, form.errors]).toEqual([null, { amount: { type: 'nofunds' } }]);
  });
});
