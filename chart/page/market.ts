import type { BarBlock, CorporateActions } from '../api';

/** The newest bar closes here, so that pictures taken today and tomorrow are the same. */
const end = Date.UTC(2025, 2, 3, 12) / 1000;

type Random = () => number;

/** Numbers from 0 to 1 that a seed repeats. */
export function seeded(seed: number): Random {
  let state = seed;
  return () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
}

export interface Market {
  /** In minutes. */
  readonly period: number;
  readonly digits: number;
  readonly price: number;
}

/** Prices that wander like a quiet currency pair, the last bar at `until`. */
export function bars(
  { period, digits, price }: Market,
  count: number,
  random: Random,
  until = end,
): BarBlock {
  const step = period * 60;
  const unit = 10 ** -digits;
  const round = (value: number) => Math.round(value / unit) * unit;
  const swing = (price / 400) * Math.sqrt(period / 60);
  const block = { time: [], open: [], high: [], low: [], close: [], volume: [] } as Record<string, number[]>;
  const last = Math.floor(until / step) * step;
  let close = price;
  for (let i = 0; i < count; i++) {
    const open = close;
    close = round(open + (random() + random() + random() - 1.5) * swing + (price - open) / 200);
    block['time']!.push(last - (count - 1 - i) * step);
    block['open']!.push(open);
    block['high']!.push(round(Math.max(open, close) + random() * swing * 0.4));
    block['low']!.push(round(Math.min(open, close) - random() * swing * 0.4));
    block['close']!.push(close);
    block['volume']!.push(Math.round(100 + random() * random() * 900));
  }
  return block as unknown as BarBlock;
}

/** A dividend, a split and an earnings report, as the trading server's records have them. */
export function corporateActions(times: readonly number[]): CorporateActions {
  const id = (kind: number) => [kind, ...Array<number>(11).fill(0)];
  const text = (value: string) => [...value].flatMap((sign) => [sign.charCodeAt(0), 0]);
  const at = (fromEnd: number) => (times.at(-fromEnd) ?? 0) * 1000;
  return {
    corpEvents: {
      textLabelD: 'D',
      textLabelE: 'E',
      textLabelS: 'S',
      values: {
        backingObject: {
          a1: [{ s1: id(1), u2: at(10), s4: text('0.25'), s6: text('USD') }],
          a2: [{ s1: id(2), u2: at(25), d4: 1, d5: 4 }],
          a3: [{ s1: id(3), u2: at(10), u11: 2, u12: 7 }],
        },
      },
    },
  };
}
