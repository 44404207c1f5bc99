/*
 * Hands small records to readCorporateEvents and compares what comes out. The first case covers
 * the order of the lists, the second takes single fields with odd values, and the third holds
 * input that must throw.
 */
import type { CorporateActions } from '../../api';
import { EarningEventStatus, EarningEventType, HistoryTableItemType } from '../../model/corporate-events';
import { readCorporateEvents } from './corporate-events';

/**
 * Twelve bytes, the one length that readId accepts; they read as 'ab' and eleven times '01'.
 */
const id = [0xab, ...Array<number>(11).fill(1)];
/**
 * Gives UTF-16LE with a high byte of 0, so it suits only characters below 256. The emoji below is
 * spelled out in signed bytes instead.
 */
const text = (value: string) => [...value].flatMap((sign) => [sign.charCodeAt(0), 0]);
const actions = (backingObject: object): CorporateActions => ({
  corpEvents: { textLabelD: 'D', textLabelE: 'E', textLabelS: 'S', values: { backingObject } },
});

it('reads splits, dividends and earnings, in this order', () => {
  const events = readCorporateEvents(
    actions({
      a3: [{ s1: id, u2: '1740000000000' }],
      a1: [
        { s1: id, u2: 5, s4: text('0.250'), s6: [0x3d, -40, 0, -34] },
        { s4: text('much'), u2: '' },
      ],
      a2: [{ d4: '1', d5: 4 }],
    }),
  );
  expect(events.items).toEqual([
    { kind: HistoryTableItemType.Split, ratioFrom: 1, ratioTo: 4 },
    {
      kind: HistoryTableItemType.Dividend,
      id: 'ab0101010101010101010101',
      date: 5,
      amount: { value: 0.25, digits: 3 },
      currency: '😀',
    },
    { kind: HistoryTableItemType.Dividend },
    { kind: HistoryTableItemType.Earning, id: 'ab0101010101010101010101', date: 1740000000000 },
  ]);
});

// 9007199254740993 is 2^53 + 1, which a double can't hold, so ids must come out as text. Unfit
// values, such as 'yes' or an event status of 5, must leave no key behind.
it.each<[list: string, fields: object, read: object]>([
  ['a1', { u5: '9007199254740993', u10: 3 }, { datasourceId: '9007199254740993', feedId: '3' }],
  ['a1', { u9: 1, u11: '2', u13: 'yes' }, { instrumentEnabled: true, isProcessed: false }],
  ['a2', { u5: 1, u6: 2, s11: text('{}') }, { datasourceId: '2', sourceJson: '{}' }],
  ['a3', { u11: 5, u12: '8' }, { eventType: EarningEventType.SecondQuarter }],
  ['a3', { u11: 0, u12: 2, u13: 1.5 }, { eventStatus: EarningEventStatus.Error }],
])('reads in %s %j', (list, fields, read) => {
  const { items } = readCorporateEvents(actions({ [list]: [fields] }));
  expect(items).toEqual([{ kind: expect.anything(), ...read }]);
});

it.each<[string, unknown]>([
  ['a short id', actions({ a1: [{ s1: [1, 2] }] })],
  ['no record', { corpEvents: { ...actions({}).corpEvents, values: {} } }],
  ['no label', { corpEvents: { ...actions({}).corpEvents, textLabelE: undefined } }],
  ['nothing', null],
])('refuses %s', (_, given) => {
  // Takes any error: the short id and the missing label raise IllegalArgumentException, the other
  // two a plain TypeError.
  expect(() => readCorporateEvents(given as CorporateActions)).toThrow();
});
