/*
 * Checks how one level of a position follows the market, the typed text and the level that the
 * position already holds. No component is rendered: `follow` hands over the held level, `toggle`
 * switches it, and `visit` with a control's `setValue` stands for focus and typing. The dependent
 * fields are rewritten in `update`, so most expectations are read after it. The terms are shared
 * constants; a case that moves the market passes other terms to the same form.
 */
import { createFromNumber } from '@core/codec/decimals';
import { LevelForm } from './level-form';
import { type DealLevel, LastVisitedField, type LevelTerms } from './model';

const { VALUE, CURRENCY } = LastVisitedField;

const termsAt = (price: number, others: Partial<LevelTerms> = {}): LevelTerms => ({
  direction: 'buy',
  openPrice: 1.2,
  volume: 1000,
  rate: 1,
  openRate: 1,
  bases: { takeProfit: price, stopLoss: price },
  tickSize: 0.0001,
  priceDigits: 4,
  accCurDigits: 2,
  ...others,
});
const buy = termsAt(1.205);
const sell = termsAt(1.205, { direction: 'sell' });
const converted = termsAt(1.205, { rate: 0.5, openRate: 0.5 });
/** Bought when the currency was worth less. */
const paid = termsAt(1.205, { rate: 0.5, openRate: 0.4 });
const coarse = termsAt(28566.42, { openPrice: 28000, tickSize: 0.25, priceDigits: 2, volume: 1 });
const traded = termsAt(1.205, { bases: { takeProfit: 1.205, stopLoss: 1.203 } });

/**
 * `follow` has to come before `toggle`: the first call sees `isEditable` change from undefined, so
 * it writes all it holds, and with null that would switch the level off again.
 */
function switchedOn(name: DealLevel, terms: LevelTerms) {
  const level = new LevelForm(name, '');
  level.follow(null, true, terms);
  level.toggle(true);
  level.update(terms);
  return level;
}
/**
 * `visit` marks the field as focused, so `update` leaves its text alone. `setValue` must emit its
 * event, since that locks the field as the one the others follow.
 */
function type(level: LevelForm, field: LastVisitedField, text: string, terms: LevelTerms) {
  level.visit(field, true);
  level.group.controls[field].setValue(text);
  level.update(terms);
}
const shown = ({ group: { value } }: LevelForm) => [value.price, value.accCur];

// `paid` weighs both ends by their own rate: 1.206 * 0.5 - 1.2 * 0.4 = 0.123, times 1000 is
// 123.00. For `coarse`, 28566.42 - 2.5 = 28563.92 goes to the tick at 28564.00. A trailing stop
// takes 1% of the price, 0.01205, rounded to 0.0121; at a price of 0.05 that is below ten ticks,
// so 0.0010 wins.
it.each([
  ['takeProfit', buy, '1.2060', '6.00'],
  ['stopLoss', buy, '1.2040', '4.00'],
  ['takeProfit', sell, '1.2040', '-4.00'],
  ['stopLoss', sell, '1.2060', '-6.00'],
  ['stopLoss', traded, '1.2020', '2.00'],
  ['takeProfit', paid, '1.2060', '123.00'],
  ['stopLoss', coarse, '28564.00', '564.00'],
  ['trailingStop', converted, '0.0121', '6.05'],
  ['trailingStop', termsAt(0.05), '0.0010', '1.00'],
] as const)('places a new %s at its default distance (%#)', (name, terms, price, amount) => {
  const level = switchedOn(name, terms);
  expect([...shown(level), level.group.valid]).toEqual([price, amount, true]);
});

// The typed field keeps its raw text while the other is formatted. An amount of 700.1 gives
// 28700.1, which moves to the tick at 28700.00, yet the amount stays 700.1.
it.each([
  ['takeProfit', buy, VALUE, '1.21', ['1.21', '10.00'], null],
  ['takeProfit', converted, CURRENCY, '25', ['1.2500', '25'], null],
  ['takeProfit', buy, CURRENCY, '-3', ['1.1970', '-3'], 'above'],
  ['takeProfit', buy, VALUE, '1.205', ['1.205', '5.00'], 'above'],
  ['takeProfit', buy, VALUE, '', ['', '6.00'], 'price'],
  ['takeProfit', buy, CURRENCY, '-', ['1.2060', '-'], 'amount'],
  ['takeProfit', sell, CURRENCY, '20', ['1.1800', '20'], null],
  ['stopLoss', buy, CURRENCY, '0', ['1.2000', '0'], null],
  ['stopLoss', buy, CURRENCY, '-5000', ['-3.8000', '-5000'], 'price'],
  ['stopLoss', buy, VALUE, '1.3', ['1.3', '100.00'], 'below'],
  ['stopLoss', sell, VALUE, '1.2', ['1.2', '0.00'], 'above'],
  ['takeProfit', paid, CURRENCY, '100', ['1.1600', '100'], 'above'],
  ['takeProfit', coarse, CURRENCY, '700.1', ['28700.00', '700.1'], null],
  ['trailingStop', coarse, CURRENCY, '300.1', ['300.00', '300.1'], null],
  ['trailingStop', converted, CURRENCY, '10', ['0.0200', '10'], null],
  ['trailingStop', buy, VALUE, '0.005', ['0.005', '5.00'], null],
  ['trailingStop', buy, CURRENCY, '-1', ['-0.0010', '-1'], 'price'],
] as const)('lets a %s follow what is typed (%#)', (name, terms, field, text, fields, fault) => {
  const level = switchedOn(name, terms);
  type(level, field, text, terms);
  expect(shown(level)).toEqual(fields);
  expect(level.view(terms).fault?.key ?? null).toBe(fault && `positions.level.${fault}`);
});

it('writes a typed price in full, and on the tick, only once the client has left it', () => {
  const level = switchedOn('takeProfit', coarse);
  type(level, VALUE, '28700.4', coarse);
  level.update(coarse);
  expect(shown(level)[0]).toBe('28700.4');
  // The value is already on the tick while the text is not: 28700.4 / 0.25 = 114801.6, so tick
  // 114802 gives 28700.5.
  expect(level.value(null, coarse)).toEqual(createFromNumber(28700.5, 2));
  level.visit(VALUE, false);
  level.update(coarse);
  expect(shown(level)[0]).toBe('28700.50');
});

it('forgets a level that is switched off, and then keeps it ten pips from the market', () => {
  const held = createFromNumber(1.1, 4);
  const level = new LevelForm('stopLoss', '');
  level.follow(held, true, buy);
  level.update(buy);
  expect(level.value(held, buy)).toEqual(held);
  level.toggle(false);
  expect([level.value(held, buy), level.group.valid]).toEqual([null, true]);
  level.toggle(true);
  level.update(buy);
  // Switching off reset the lock to pips, so the stop moves along with the market: 1.21 - 0.0010 =
  // 1.209.
  level.update(termsAt(1.21));
  expect(level.value(held, buy)).toEqual(createFromNumber(1.209, 4));
});

it('keeps the levels of a protected position off', () => {
  const level = new LevelForm('takeProfit', '');
  // A level that may not be edited is held as null, so 1.3 counts neither as switched on nor as a
  // change.
  level.follow(createFromNumber(1.3, 4), false, buy);
  expect([level.isOn, level.isChanged(buy)]).toEqual([false, false]);
});

describe('a level that is set elsewhere', () => {
  const [before, after] = [createFromNumber(1.1, 4), createFromNumber(1.15, 4)];
  const open = () => {
    const level = new LevelForm('stopLoss', '');
    level.follow(before, true, buy);
    level.update(buy);
    return level;
  };
  const takeOver = (level: LevelForm) => {
    level.follow(after, true, buy);
    level.update(buy);
    return [level.group.value.price, level.isChanged(buy), level.value(after, buy)?.value];
  };

  it('is taken over, also one that is gone', () => {
    const level = open();
    expect(takeOver(level)).toEqual(['1.1500', false, 1.15]);
    level.follow(null, true, buy);
    expect([level.isOn, level.isChanged(buy)]).toEqual([false, false]);
  });

  it('leaves what the client has set, until both are the same', () => {
    const level = open();
    type(level, VALUE, '1.12', buy);
    level.visit(VALUE, false);
    // The client's 1.12 stays, but 1.15 is still stored as the held level; that is why typing 1.15
    // below ends the change.
    expect(takeOver(level)).toEqual(['1.1200', true, 1.12]);
    type(level, VALUE, '1.15', buy);
    expect(level.isChanged(buy)).toBe(false);
  });

  it('waits for the client to leave the field, and is kept if he sends meanwhile', () => {
    const level = open();
    level.visit(VALUE, true);
    // `follow` returns early here and still holds 1.1, so nothing counts as changed and `value`
    // sends the level passed in, 1.15. The text catches up with the next `follow` after the field
    // is left.
    expect(takeOver(level)).toEqual(['1.1000', false, 1.15]);
    level.visit(VALUE, false);
    expect(takeOver(level)).toEqual(['1.1500', false, 1.15]);
  });
});
