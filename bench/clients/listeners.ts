/*
 * Opens its connections one after another, authorizes each and subscribes it to the same items,
 * then counts for the given number of seconds. The parent gets the rate of the connection with the
 * fewest messages, and the median and 99th percentile of the delays. It has to be started with an
 * IPC channel, as `process.send` exists only then.
 */
import { firstValueFrom } from 'rxjs';
import { fill } from '@core/codec/record';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { QuoteSubscriptionItem } from '@sdk/aggregator/quotes';
import { UsersService } from '@sdk/users/users-service';
import { groups } from '../../broker/market/catalogue';
import { TestClient } from '../../broker/test-client';

// Follows quotes over many connections and tells the parent process how often and how late they came.

const [port, connections, instruments, seconds] = process.argv.slice(2).map(Number) as [
  number,
  number,
  number,
  number,
];
const symbols = groups
  .filter(({ schedule }) => schedule.minutes === 24 * 60)
  .flatMap((group) => group.instruments.trim().split('\n'))
  .map((line) => line.split('|')[0]!);
/**
 * With 30 symbols and 40 instruments, the last ten are the first ten symbols again, from data
 * source 1 instead of 2.
 */
const items = [...symbols, ...symbols]
  .slice(0, instruments)
  .map((instrumentName, i) =>
    fill(QuoteSubscriptionItem, { instrumentName, dataSourceId: i < symbols.length ? 2 : 1, filtered: true }),
  );

const frames: number[] = [];
const delays: number[] = [];
for (let i = 0; i < connections; i++) {
  const client = new TestClient(port);
  await client.ready;
  await firstValueFrom(new UsersService(client).userAuthorize({}));
  await client.subscribeTo(13, 9);
  const quotes = new AggregatorService(client);
  await firstValueFrom(quotes.subscribeQuotes(items));
  frames.push(0);
  quotes.onQuoteBidAsk().subscribe(() => frames[i]!++);
  if (i === 0) {
    quotes.onPriceChanged().subscribe(({ timeMilliseconds }) => delays.push(Date.now() - timeMilliseconds!));
  }
}
// Connections opened early have been counting while the others were set up, so everything restarts
// here.
frames.fill(0);
delays.length = 0;
setTimeout(() => {
  delays.sort((a, b) => a - b);
  process.send!({
    framesPerSecond: Math.min(...frames) / seconds,
    late: [0.5, 0.99].map((part) => delays[Math.floor(delays.length * part)]),
  });
  process.exit();
}, seconds * 1000);
