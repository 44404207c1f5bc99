import type { CorporateActions } from '../api';
import { IllegalArgumentException } from '../binding/exceptions';
import type { ValueWithDigits } from '../format/numbers';

export enum HistoryTableItemType {
  Dividend,
  Split,
  Earning,
  Ticker,
}

/** What the chart shows of a dividend, a split or an earnings report. */
export interface CorporateEventTableItem {
  readonly kind: HistoryTableItemType;
  /** 24 hexadecimal digits. */
  readonly id?: string;
  /** Milliseconds since 1970. */
  readonly date?: number;
  readonly amount?: ValueWithDigits;
  readonly currency?: string;
  readonly ratioFrom?: number;
  readonly ratioTo?: number;
}

export interface CorporateChartEvents {
  readonly items: readonly CorporateEventTableItem[];
  readonly dividendLabel: string;
  readonly earningsLabel: string;
  readonly splitLabel: string;
}

type TaggedRecord = Readonly<Record<string, unknown>>;
type Read = (value: unknown) => unknown;

/**
 * The lists of the trading protocol's record, in the order in which their events are drawn. A field's key is the
 * letter of its type and its number; the record has more of them, which no chart shows.
 */
const lists = [
  {
    key: 'a2',
    kind: HistoryTableItemType.Split,
    fields: {
      id: ['s1', readId],
      date: ['u2', readNumber],
      ratioFrom: ['d4', readNumber],
      ratioTo: ['d5', readNumber],
    },
  },
  {
    key: 'a1',
    kind: HistoryTableItemType.Dividend,
    fields: {
      id: ['s1', readId],
      date: ['u2', readNumber],
      amount: ['s4', readDecimal],
      currency: ['s6', readText],
    },
  },
  { key: 'a3', kind: HistoryTableItemType.Earning, fields: { id: ['s1', readId], date: ['u2', readNumber] } },
] as const satisfies { key: string; kind: HistoryTableItemType; fields: Record<string, [string, Read]> }[];

/** Fails when a label or the record is missing; a field that can't be read is left out. */
export function readCorporateEvents({ corpEvents }: CorporateActions): CorporateChartEvents {
  const { textLabelD, textLabelE, textLabelS, values } = corpEvents;
  for (const label of [textLabelD, textLabelE, textLabelS]) {
    if (label == null) throw new IllegalArgumentException('A label of the corporate events is missing');
  }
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

function readFields(record: TaggedRecord, fields: Readonly<Record<string, readonly [string, Read]>>) {
  const values = Object.entries(fields).map(([name, [key, read]]) => [name, read(record[key])] as const);
  return Object.fromEntries(values.filter(([, value]) => value !== undefined));
}

function readBytes(value: unknown): Uint8Array | undefined {
  return value && typeof value === 'object' ? Uint8Array.from(value as ArrayLike<number>) : undefined;
}

function readId(value: unknown): string | undefined {
  const bytes = readBytes(value);
  if (bytes && bytes.length !== 12)
    throw new IllegalArgumentException('The id of a corporate event has 12 bytes');
  return bytes && Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
}

function readText(value: unknown): string | undefined {
  const bytes = readBytes(value);
  return bytes && new TextDecoder('utf-16le').decode(bytes);
}

function readNumber(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() === '' ? NaN : Number(value ?? NaN);
  return Number.isNaN(number) ? undefined : number;
}

function readDecimal(value: unknown): ValueWithDigits | undefined {
  const text = readText(value);
  const number = readNumber(text);
  if (text === undefined || number === undefined) return undefined;
  return { value: number, digits: text.includes('.') ? text.length - text.lastIndexOf('.') - 1 : 0 };
}
