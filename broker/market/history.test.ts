/*
 * Checks that blocks of bars agree with the current price, join up without overlap, and forget a
 * price moved by hand once they are over. The markets are built from the same seed, so two of them
 * can be compared bar by bar.
 */
import { block, endOfBlocks } from './history';
import { Market } from './market';
import { DAY, MINUTE } from './schedule';

const periods = [1, 5, 15, 30, 60, 240, 1440, 10080, 43200];
const noon = Date.UTC(2026, 11, 22, 12, 34, 56, 700);
const market = () => new Market('seed', noon);

describe.each(['EURUSD', 'SAP.de', 'AUCT.at', 'SHIBUSD'])('the history of %s', (symbol) => {
  it.each(periods)('leads in bars of %i minutes from its oldest block to the current price', (minutes) => {
    const world = market();
    const listing = world.find(symbol)!;
    const newest = block(world, listing, minutes, 0)!;
    expect(newest.bars.at(-1)!.close * listing.tick).toBe(world.priceAt(listing, noon));
    expect(block(world, listing, minutes, newest.id)).toEqual(newest);
    expect(block(world, listing, minutes, newest.id + 1)).toBeNull();
    if (symbol !== 'AUCT.at') expect(newest.id).toBeGreaterThan(3);
    // The set drops repeated times and the sort orders them, so the comparison fails if a bar
    // stands in both blocks or out of turn.
    const before = newest.id > 1 ? block(world, listing, minutes, newest.id - 1)!.bars : [];
    const times = [...before, ...newest.bars].map((bar) => bar.time);
    expect(times).toEqual([...new Set(times)].sort((a, b) => a - b));
    expect(block(world, listing, minutes, 1)!.bars.length).toBeGreaterThan(0);
  });
});

it('keeps a finished block as it is, whatever was done to the price', () => {
  const world = market();
  const listing = world.find('EURUSD')!;
  const before = world.priceAt(listing, noon);
  // The move lasts until a block ends or until 12:45, whichever is first, so the later step of
  // eleven minutes, to 12:45:56, lies past it.
  world.move(listing, 1.5, endOfBlocks(world, listing));
  expect(world.quote(listing, 1)).toMatchObject({ bid: 150_000, price: 150_000 });
  const newest = block(world, listing, 1, 0)!;
  expect(newest.bars.at(-1)).toMatchObject({ close: 150_000, high: 150_000 });
  expect(newest.bars.at(-1)!.open).toBeLessThan(130_000);

  world.advance(noon + 11 * MINUTE);
  expect(Math.abs(world.priceAt(listing, world.time) - before)).toBeLessThan(200);
  const high = Math.max(...block(world, listing, 1, 0)!.bars.map((bar) => bar.high));
  expect(high).toBeGreaterThanOrEqual(150_000);

  // A day on, the one-minute block is finished and comes from the walk alone, where a move by hand
  // leaves no trace.
  world.advance(noon + DAY);
  const untouched = new Market('seed', noon + DAY);
  const own = untouched.find('EURUSD')!;
  for (const minutes of [1, 60, 1440]) {
    const { id } = newest;
    expect(block(world, listing, minutes, id)).toEqual(block(untouched, own, minutes, id));
  }
});

it('lets go of a price before a block ends', () => {
  // the blocks of one minute end every eight hours
  const world = new Market('seed', Date.UTC(2026, 11, 22, 15, 57, 30));
  const listing = world.find('TSLA.nq')!;
  // With no block ending, the move would last until 16:08, the first full minute at least ten
  // minutes on; the block that ends at 16:00 has to cut it short.
  world.move(listing, 9999, endOfBlocks(world, listing));
  world.advance(Date.UTC(2026, 11, 22, 16));
  expect(world.shownAt(listing, world.time)).toBeLessThan(2000);
});
