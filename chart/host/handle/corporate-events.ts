/*
 * Turns the trading protocol's record, with lists under keys such as 'a1', into typed events for
 * the chart. Tables pair a field's name with its key and a reader, and readCorporateEvents walks
 * them list by list. A reader answers undefined for a value it can't use, and readFields then
 * drops that name. An id of the wrong length is the exception: it throws, and no events come back.
 */
import type { CorporateActions } from '../../api';
import { IllegalArgumentException } from '../../ground/errors/exceptions';
import type { ValueWithDigits } from '../../ground/format/numbers';
import {
  EarningEventStatus,
  EarningEventType,
  HistoryTableItemType,
  type CorporateChartEvents,
  type CorporateEventTableItem,
} from '../../model/corporate-events';

type TaggedRecord = Readonly<Record<string, unknown>>;
type Item = Omit<CorporateEventTableItem, 'kind'>;
/** A field's key is the letter of its type and its number. */
type Fields = { readonly [Name in keyof Item]: readonly [key: string, read: (value: unknown) => Item[Name]] };

/**
 * Shared by the three lists. The readers are function declarations, which are hoisted; as const
 * arrows further down they would not exist yet when these tables are built.
 */
const common: Fields = {
  id: ['s1', readId],
  date: ['u2', readNumber],
  symbol: ['s3', readText],
  country: ['s7', readText],
  description: ['s8', readText],
  instrumentEnabled: ['u9', readBoolean],
  feedId: ['u10', readInteger],
};

/** The lists of the trading protocol's record, in the order in which their events are drawn. */
const lists: readonly { key: string; kind: HistoryTableItemType; fields: Fields }[] = [
  {
    key: 'a2',
    kind: HistoryTableItemType.Split,
    fields: {
      ...common,
      ratioFrom: ['d4', readNumber],
      ratioTo: ['d5', readNumber],
      datasourceId: ['u6', readInteger],
      sourceJson: ['s11', readText],
    },
  },
  {
    key: 'a1',
    kind: HistoryTableItemType.Dividend,
    fields: {
      ...common,
      amount: ['s4', readDecimal],
      datasourceId: ['u5', readInteger],
      currency: ['s6', readText],
      isProcessed: ['u11', readBoolean],
      type: ['s12', readText],
      processingAllowed: ['u13', readBoolean],
      comment: ['s14', readText],
      region: ['s15', readText],
    },
  },
  {
    key: 'a3',
    kind: HistoryTableItemType.Earning,
    fields: {
      ...common,
      eventTime: ['s4', readText],
      datasourceId: ['u5', readInteger],
      eventStatus: ['u11', readCode(EarningEventStatus)],
      eventType: ['u12', readCode(EarningEventType)],
      eventFiscalYear: ['u13', readInteger],
      dateOfUpdateInProvider: ['u14', readInteger],
    },
  },
];

/** Fails when a label or the record is missing; a field that can't be read is left out. */
export function readCorporateEvents({ corpEvents }: CorporateActions): CorporateChartEvents {
  const { textLabelD, textLabelE, textLabelS, values } = corpEvents;
  for (const label of [textLabelD, textLabelE, textLabelS]) {
    // Loose equality catches both null and undefined, while an empty label passes.
    if (label == null) throw new IllegalArgumentException('A label of the corporate events is missing');
  }
  // A list that the record lacks counts as empty, but a missing record throws at the first lookup.
  const record = values.backingObject as TaggedRecord;
  return {
    items: lists.flatMap(({ key, kind, fields }) =>
      ((record[key] ?? []) as TaggedRecord[]).map((item) => ({ kind, ...readFields(item, fields) })),
    ),
    dividendLabel: textLabelD,
    earningsLabel: textLabelE,
    splitLabel: textLabelS,
  };
}

function readFields(record: TaggedRecord, fields: Fields): Item {
  const values = Object.entries(fields).map(([name, [key, read]]) => [name, read(record[key])] as const);
  // Tests for undefined alone, so 0, false and empty text stay in the event.
  return Object.fromEntries(values.filter(([, value]) => value !== undefined));
}

function readBytes(value: unknown): Uint8Array | undefined {
  // Uint8Array.from wraps modulo 256, so signed bytes work too: -40 becomes 216, or 0xd8.
  return value && typeof value === 'object' ? Uint8Array.from(value as ArrayLike<number>) : undefined;
}

function readId(value: unknown): string | undefined {
  const bytes = readBytes(value);
  if (bytes && bytes.length !== 12)
    throw new IllegalArgumentException('The id of a corporate event has 12 bytes');
  // The padding makes 1 into '01', which keeps the text at 24 digits.
  return bytes && Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
}

function readText(value: unknown): string | undefined {
  const bytes = readBytes(value);
  return bytes && new TextDecoder('utf-16le').decode(bytes);
}

function readNumber(value: unknown): number | undefined {
  // Number turns null and blank text into 0, so both become NaN first; a missing value must not
  // pass for zero.
  const number = typeof value === 'string' && value.trim() === '' ? NaN : Number(value ?? NaN);
  return Number.isNaN(number) ? undefined : number;
}

function readDecimal(value: unknown): ValueWithDigits | undefined {
  const text = readText(value);
  const number = readNumber(text);
  if (text === undefined || number === undefined) return undefined;
  // Counts the digits as written, because the number loses trailing zeros: '0.250' gives 0.25 and
  // 5 - 1 - 1 = 3 digits.
  return { value: number, digits: text.includes('.') ? text.length - text.lastIndexOf('.') - 1 : 0 };
}

function readInteger(value: unknown): string | undefined {
  const text = typeof value === 'object' ? '' : String(value);
  // Stays text so that long ids keep their digits. The pattern keeps out text that BigInt would
  // throw on, and BigInt evens out the spelling: '+07' becomes '7'.
  return /^[+-]?\d+$/.test(text) ? String(BigInt(text)) : undefined;
}

function readBoolean(value: unknown): boolean | undefined {
  const text = readInteger(value);
  // '1' is true, another integer such as 2 is false, and anything else stays unknown.
  return text === undefined ? undefined : text === '1';
}

/** A code that the enumeration lacks is left out. */
function readCode(constants: Readonly<Record<number, string>>): (value: unknown) => number | undefined {
  return (value) => {
    const code = Number(readInteger(value));
    // An unreadable code is NaN here, which is no key of the constants either.
    return code in constants ? code : undefined;
  };
}
