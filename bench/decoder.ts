/*
 * Times the frame decoder against protobufjs and `JSON.parse` on the same generated answers, then
 * feeds it random and damaged frames. `instrument`, `bars` and `quotes` make plain records, which
 * `backing` turns into the frame encoder's input and `schema` into a protobuf type. All encoding
 * is done before the clock starts, so only decoding is measured.
 */
import protobuf from 'protobufjs';
import { type Backing, encodeUtf16 } from '@core/codec/backing';
import { decodeFrame } from '@core/network/frame-decoder';
import { encodeFrame } from '../broker/frames';
import { type BenchOptions, timesOf } from './measure';

/** What the decoder may take of the faster peer's time, for the answers that come by the thousand. */
const LIMIT = 1.5;

/** The same answers three times: as frames, as protocol buffers with a schema, and as JSON text. */
export function run(options: BenchOptions): void {
  compare('1,000 instruments of 60 fields', { a1: Array.from({ length: 1000 }, instrument) }, options);
  compare('a block of 500 bars', { m5: bars(500), s1: 'TSLA.nq', u2: 1, u3: 1, u4: 7, u6: 6 }, options, true);
  compare('a notification of 200 quotes', { n1: quotes(200) }, options, true);
  fuzz(options.smoke ? 10_000 : 1_000_000);
}

/** A record's values under the letters and numbers of their fields. */
type Plain = Record<string, Value>;
/**
 * The key's first letter says which of these it is; `backing` and `schema` both go by it.
 */
type Value = number | string | number[] | { [key: string]: Value }[];

function compare(name: string, answer: Plain, options: BenchOptions, isLimited = false): void {
  const frame = encodeFrame({ messageId: 1, requestId: 1, errorCode: 0, data: backing(answer) });
  const type = schema(answer);
  const buffer = type.encode(type.fromObject(answer)).finish();
  const json = JSON.stringify(answer);
  const times = timesOf(
    {
      'frame decoder': () => decodeFrame(frame, () => undefined),
      protobufjs: () => type.decode(buffer),
      'JSON.parse': () => JSON.parse(json) as unknown,
    },
    options,
  );
  const figures = Object.entries(times).map(([who, time]) => `${who} ${time.toFixed(3)} ms`);
  console.log(`  ${name}: ${figures.join(', ')}`);
  // Measured against whichever peer was faster: 3 ms beside 2 ms and 4 ms gives 1.5, which still
  // passes.
  const ratio = times['frame decoder'] / Math.min(times.protobufjs, times['JSON.parse']);
  console.log(`    ${ratio.toFixed(2)} times the faster peer${isLimited ? `, of ${LIMIT} allowed` : ''}`);
  if (isLimited && !options.smoke && ratio > LIMIT)
    throw new Error(`The frame decoder is too slow for ${name}`);
}

/** Random bytes, and whole frames with random damage, give an answer or none: no error and no standstill. */
function fuzz(frames: number): void {
  const whole = encodeFrame(
    { messageId: 1, requestId: 1, errorCode: 0, data: backing({ a1: [instrument(0, 0)], n2: quotes(3) }) },
    { status: 2 },
  );
  // A fixed seed makes each run repeat the same frames. From 1 the first state is 48271, so
  // `random(200)` gives 71. The product stays far below 2^53, so no digits are lost.
  let seed = 1;
  const random = (below: number) => (seed = (seed * 48271) % 2147483647) % below;
  let messages = 0;
  const start = performance.now();
  // Steps by two because each pass decodes two frames.
  for (let i = 0; i < frames; i += 2) {
    const noise = new Uint8Array(random(200)).map(() => random(256));
    // The length is drawn from up to twice the frame's, so about half of the copies are cut short
    // and the others keep their full length.
    const damaged = whole.slice(0, random(2 * whole.length));
    // One to four hits, as the count starts at 0 to 3 and zero still runs.
    for (let hits = random(4); hits >= 0; hits--) damaged[random(whole.length)] = random(256);
    // Nothing catches here, so an error from the decoder ends the bench.
    for (const frame of [noise, damaged]) decodeFrame(frame, () => messages++);
  }
  const seconds = ((performance.now() - start) / 1000).toFixed(1);
  console.log(`  ${frames} random or damaged frames in ${seconds} s without an error: ${messages} messages`);
}

// 60 fields in the mix of kinds that an instrument has
const kinds = 's'.repeat(15) + 'u'.repeat(30) + 'd'.repeat(10) + 'i'.repeat(4) + 'm';

/**
 * Numbers the fields from 1 across all kinds: s1 to s15, u16 to u45, d46 to d55, i56 to i59 and
 * m60. Every third field number makes a larger `u` value, such as 2018 for u18 at index 2; the
 * others are 0 or 1.
 */
function instrument(_: unknown, index: number): Plain {
  const make: Record<string, (field: number) => Value> = {
    s: (field) => `Instrument text ${index}.${field}`,
    u: (field) => (field % 3 ? field % 2 : index * 1000 + field),
    d: (field) => field / 8,
    i: (field) => -field,
    m: () => [1, 2, 3],
  };
  return Object.fromEntries([...kinds].map((kind, i) => [`${kind}${i + 1}`, make[kind]!(i + 1)]));
}

/**
 * One leading number and then six for each bar, so 500 bars make 3,001 numbers.
 */
const bars = (count: number) => [
  23_000,
  ...Array.from({ length: count }, (_, i) => [i % 90, i % 70, i * 3, i % 110, 1000 + i * 37, 60]).flat(),
];

/** Each: length, instrument, time, bid, ask, their volumes, data source, ticks. */
const quotes = (count: number) =>
  Array.from({ length: count }, (_, i) => [8, 1000 + i, 1, (i % 7) - 3, (i % 5) - 2, 100, 200, 7, i]).flat();

/**
 * Single numbers become strings, so 7 turns into '7', while lists of numbers pass unchanged and
 * nested records are converted in turn.
 */
function backing(plain: Plain): Backing {
  const entries = Object.entries(plain).map(([key, value]) => {
    if (key.startsWith('a')) return [key, (value as Plain[]).map(backing)];
    if (key.startsWith('s')) return [key, encodeUtf16(value as string)];
    return [key, Array.isArray(value) ? value : String(value)];
  });
  return Object.fromEntries(entries) as Backing;
}

/**
 * The letter gives the type and the rest the field number: u16 becomes a `uint32` with number 16.
 * Nested records take their type from the first element alone, so a list of them must not be empty
 * and its elements need the same keys.
 */
function schema(plain: Plain, name = 'Answer'): protobuf.Type {
  const types: Record<string, string> = {
    s: 'string',
    u: 'uint32',
    d: 'double',
    i: 'sint32',
    m: 'uint32',
    n: 'sint32',
  };
  const type = new protobuf.Type(name);
  for (const [key, value] of Object.entries(plain)) {
    const number = Number(key.slice(1));
    const repeated = Array.isArray(value) ? 'repeated' : undefined;
    if (key.startsWith('a')) type.add(schema((value as Plain[])[0]!, 'Element'));
    type.add(new protobuf.Field(key, number, types[key[0]!] ?? 'Element', repeated));
  }
  // Only the outermost type needs a root; the nested one hangs below it and is found by name from
  // there.
  if (name === 'Answer') new protobuf.Root().add(type);
  return type;
}
