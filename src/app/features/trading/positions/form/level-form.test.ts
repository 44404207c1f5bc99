import { createFromNumber } from '@core/codec/decimals';
import { LevelForm } from './level-form';
import { type DealLevel, LastVisitedField, type LevelTerms } from './model';

const { VALUE, CURRENCY } = LastVisitedField;

const termsAt = (price: number, others: Partial<LevelTerms> = {}): LevelTerms => ({
  direction: 'buy',
  openPrice: 1.2,
  volume: 1000,
  rate: 1,
  bases: { takeProfit: price, stopLoss: price },
  tickSize: 0.0001,
  priceDigits: 4,
  accCurDigits: 2,
  ...others,
});
const buy = termsAt(1.205);
const sell = termsAt(1.205, { direction: 'sell' });
const converted = termsAt(1.205, { rate: 0.5 });
const traded = termsAt(1.205, { bases: { takeProfit: 1.205, stopLoss: 1.203 } });

function switchedOn(name: DealLevel, terms: LevelTerms) {
  const level = new LevelForm(name, '');
  level.setup(null, true, 4);
  level.toggle(true);
  level.update(terms);
  return level;
}
function type(level: LevelForm, field: LastVisitedField, text: string, terms: LevelTerms) {
  level.visit(field, true);
  level.group.controls[field].setValue(text);
  level.update(terms);
}
const shown = ({ group: { value } }: LevelForm) => [value.price, value.accCur];

it.each([
  ['takeProfit', buy, '1.2060', '6.00'],
  ['stopLoss', buy, '1.2040', '4.00'],
  ['takeProfit', sell, '1.2040', '-4.00'],
  ['stopLoss', sell, '1.2060', '-6.00'],
  ['stopLoss', traded, '1.2020', '2.00'],
  ['trailingStop', converted, '0.0001', '0.05'],
] as const)('places a new %s at its default distance (%#)', (name, terms, price, amount) => {
  const level = switchedOn(name, terms);
  expect([...shown(level), level.group.valid]).toEqual([price, amount, true]);
});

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
  ['trailingStop', converted, CURRENCY, '10', ['0.0200', '10'], null],
  ['trailingStop', buy, VALUE, '0.005', ['0.005', '5.00'], null],
  ['trailingStop', buy, CURRENCY, '-1', ['-0.0010', '-1'], 'price'],
] as const)('lets a %s follow what is typed (%#)', (name, terms, field, text, fields, fault) => {
  const level = switchedOn(name, terms);
  type(level, field, text, terms);
  expect(shown(level)).toEqual(fields);
  expect(level.view(terms).fault?.key ?? null).toBe(fault && `positions.level.${fault}`);
});

it('writes a typed price in full only once the client has left it', () => {
  const level = switchedOn('takeProfit', buy);
  type(level, VALUE, '1.21', buy);
  level.update(termsAt(1.206));
  expect(shown(level)[0]).toBe('1.21');
  level.visit(VALUE, false);
  level.update(termsAt(1.207));
  expect(shown(level)[0]).toBe('1.2100');
});

it('forgets a level that is switched off, and then keeps it ten pips from the market', () => {
  const level = new LevelForm('stopLoss', '');
  level.setup(createFromNumber(1.1, 4), true, 4);
  level.update(buy);
  expect(level.value(4)).toEqual(createFromNumber(1.1, 4));
  level.toggle(false);
  expect([level.value(4), level.group.valid]).toEqual([null, true]);
  level.toggle(true);
  level.update(buy);
  level.update(termsAt(1.21));
  expect(level.value(4)).toEqual(createFromNumber(1.209, 4));
});

it('keeps the levels of a protected position off', () => {
  const level = new LevelForm('takeProfit', '');
  level.setup(createFromNumber(1.3, 4), false, 4);
  expect(level.isOn).toBe(false);
});
