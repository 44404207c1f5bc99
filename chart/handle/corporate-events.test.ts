/*
 * Feeds readCorporateEvents small records with the protocol's keys and checks the items it makes,
 * the fields it leaves out and the input it refuses.
 */
import type { CorporateActions } from '../api';
import { HistoryTableItemType, readCorporateEvents } from './corporate-events';

const id = [0xab, ...Array<number>(11).fill(1)];
/**
 * UTF-16 with the low byte first; the high byte is 0, which holds for signs below 256.
 */
const text = (value: string) => [...value].flatMap((sign) => [sign.charCodeAt(0), 0]);
const actions = (backingObject: object): CorporateActions => ({
  corpEvents: { textLabelD: 'D', textLabelE: 'E', textLabelS: 'S', values: { backingObject } },
});

it('reads splits, dividends and earnings, in this order', () => {
  // Negative bytes wrap: -40 becomes 0xD8 and -34 becomes 0xDE, so s6 reads as the pair D83D DE00,
  // one emoji. '0.250' has three signs behind its point, hence digits 3 beside the value 0.25.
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

it.each<[string, unknown]>([
  ['a short id', actions({ a1: [{ s1: [1, 2] }] })],
  ['no record', { corpEvents: { ...actions({}).corpEvents, values: {} } }],
  ['no label', { corpEvents: { ...actions({}).corpEvents, textLabelE: undefined } }],
  ['nothing', null],
])('refuses %s', (_, given) => {
  expect(() => readCorporateEvents(given as CorporateActions)).toThrow();
});
