/*
 * Tests the store against the local broker without any screen: its prices against those that a
 * second client reads, its paging through older bars, and its settings after the page is opened
 * again. Callbacks given to `page.evaluate` run in the browser, where `app` is the global of the
 * page script, while the rest runs in Node. Values pass between the two only as serialised
 * arguments and results, so a callback can't use this module's constants directly.
 */
import { firstValueFrom } from 'rxjs';
import { BackingFields } from '@core/codec/backing';
import { fill } from '@core/codec/record';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { QuoteSubscriptionItem } from '@sdk/aggregator/quotes';
import { ChartService } from '@sdk/charts/chart-service';
import { ChartTimeframe } from '@sdk/charts/timeframes';
import { tickSizeDigits } from '@sdk/instruments/tick-size';
import { UsersService } from '@sdk/users/users-service';
import { TestClient } from '../../broker/test-client';
import { expect, test } from '../support/fixtures';
import { requestsOf } from '../support/requests';
import { openStorePage } from './open';
import type { StorePage } from './page';

declare const app: StorePage;

// on feed 1 shares come from the source of trades, 2, and currencies with a markup from source 1
const followed = {
  EURUSD: { source: 1, markup: 1 },
  GBPUSD: { source: 1, markup: 1 },
  USDJPY: { source: 1, markup: 1 },
  'TSLA.nq': { source: 2, markup: 0 },
  'AAPL.nq': { source: 2, markup: 0 },
  'BRK.B': { source: 2, markup: 0 },
  US500: { source: 1, markup: 0 },
  XAUUSD: { source: 1, markup: 0 },
  BTCUSD: { source: 1, markup: 0 },
  SHIBUSD: { source: 1, markup: 0 },
};
/**
 * `brokersQuotes` walks the same object, so both sides list the symbols in one order and can be
 * compared by position.
 */
const symbols = Object.keys(followed);

test("shows the broker's own prices after many changes and a reconnection", async ({ page, broker }) => {
  // The recorders are set up before the page opens, so that the first login and the first
  // subscription are counted too.
  const lists = requestsOf(page, AggregatorService.commands.subscribeQuotes.id);
  const logins = requestsOf(page, UsersService.commands.userAuthorize.id);
  // Has to come before the page loads: its timers are then under the test's clock, and `runFor`
  // can fire them later.
  await page.clock.install();
  await openStorePage(page);
  await page.evaluate((symbols) => {
    app.dispatch(app.loadInstruments({ symbols }));
    app.newQuoteHold().replace(symbols.map((symbol) => ({ symbol, feedId: 1 })));
  }, symbols);

  // Each attempt reads both sides anew, since a price may reach the page later than the other
  // client. A quote that hasn't come yet gives undefined and just fails that attempt.
  const expectSamePrices = () =>
    expect(async () => {
      const quotes = await brokersQuotes(broker.controls.port);
      const shown = await page.evaluate(
        (symbols) =>
          symbols.map((symbol) => {
            const quote = app.select(app.selectQuote({ symbol, feedId: 1 }));
            return [symbol, quote?.decimalBid, quote?.decimalAsk];
          }),
        symbols,
      );
      expect(shown).toEqual(quotes);
    }).toPass();

  await expectSamePrices();
  broker.controls.advance(5 * 60_000);
  await expectSamePrices();
  broker.controls.cut();
  // Fires what the page has scheduled within 63 seconds, without waiting that long.
  await page.clock.runFor('01:03');
  // One login from opening the page and one from the reconnection.
  await expect.poll(() => logins.length).toBe(2);
  broker.controls.advance(5 * 60_000);
  await expectSamePrices();

  // The last subscription has to name all ten instruments in order, each with its source, so one
  // that asks for a part of them after the reconnection fails here.
  const asked = BackingFields.getArray(lists.at(-1)!, 1)!.map((item) => new QuoteSubscriptionItem(item));
  expect(asked.map((item) => [item.instrumentName, item.dataSourceId])).toEqual(
    Object.entries(followed).map(([symbol, { source }]) => [symbol, source]),
  );
});

/** Bid and ask of the followed instruments, as another client gets them. */
async function brokersQuotes(port: number) {
  const client = new TestClient(port);
  await client.ready;
  await firstValueFrom(new UsersService(client).userAuthorize({}));
  const items = Object.entries(followed).map(([instrumentName, { source }]) =>
    fill(QuoteSubscriptionItem, { instrumentName, dataSourceId: source }),
  );
  const { quoteValues } = await firstValueFrom(new AggregatorService(client).subscribeQuotes(items));
  client.close();
  // Quotes are matched to symbols by index, in the order they were asked for. Prices are whole
  // numbers of the smallest digit: with 5 digits, a bid of 108500 and a markup of 1 give 108499 /
  // 100000 = 1.08499, while the markup is added to the ask.
  return Object.entries(followed).map(([symbol, { markup }], i) => {
    const { bid, ask, tickSize } = quoteValues![i]!;
    const unit = 10 ** tickSizeDigits(tickSize);
    return [symbol, (bid! - markup) / unit, (ask! + markup) / unit];
  });
}

test('asks for each older block of bars once', async ({ page }) => {
  const requests = requestsOf(page, ChartService.commands.chartHistory.id);
  await openStorePage(page);
  const read = () =>
    page.evaluate(async (timeframe) => {
      const blocks = [];
      // Block 0 asks for the newest bars, and each answer names the block before it, which is
      // asked for next until there are four.
      for (let blockId = 0; blocks.length < 4;) {
        // Without clearing, `first` below could give the previous block at once instead of waiting
        // for the new one.
        app.dispatch(app.clearChartData());
        app.dispatch(
          app.loadChartData({
            historyData: {
              instrument: 'TSLA.nq',
              feedId: 1,
              blockId,
              timeframe,
              frameCount: 60,
              frameMinutes: 60,
            },
          }),
        );
        const block = await app.first(app.selectLastReceivedChartData);
        blocks.push(block);
        blockId = block.previousBlockId;
      }
      return blocks;
    }, ChartTimeframe.Minute);

  const [newest, ...older] = await read();
  expect(older.map(({ time }) => time.length)).not.toContain(0);
  // Times rise within a block, so the first bar of the newest block must be later than the last
  // bar of the next older one.
  expect(newest!.time[0]).toBeGreaterThan(older[0]!.time.at(-1)!);
  expect((await read()).slice(1)).toEqual(older);
  const asked = requests.map((fields) => BackingFields.getUInt(fields, 4));
  // Two reads of four blocks are eight loads but five requests: 0 and three older ids for the
  // first read, then 0 alone for the second, whose older blocks must come from what is kept.
  expect(asked).toEqual([0, ...older.map(({ blockId }) => blockId), 0]);
});

test('keeps settings that were changed in a burst', async ({ page }) => {
  await openStorePage(page);
  await page.evaluate(async () => {
    await app.first(app.selectActiveInstrument);
    await app.first(app.selectChartIndicators);
    // Nothing in the loop awaits, so 50 steps of 6 actions, 300 in all, go out in one task. Zoom,
    // volume and timeframe overwrite themselves and end at 50, while each indicator has a key of
    // its own and adds to the list.
    for (let step = 1; step <= 50; step++) {
      for (const symbol of ['EURUSD', 'GBPUSD']) {
        app.dispatch(app.changeChartZoom({ symbol, zoomValue: step }));
        app.dispatch(app.changeVolumeForInstrument({ instrument: symbol, volume: step }));
      }
      app.dispatch(app.changeChartTimeframe({ symbol: 'GBPUSD', minutes: step }));
      const indicator = { key: `s1.sma${step}`, settings: { w1: 'sma', x1: '', y1: 1, z1: '', h: [] } };
      app.dispatch(app.addChartIndicator({ indicator }));
    }
    app.dispatch(app.updateActiveInstrument({ instrumentFeed: { symbol: 'GBPUSD', feedId: 1 } }));
  });
  // Opening the page again drops what is still in memory, so the database has to hold the
  // indicators first.
  await expect
    .poll(() => page.evaluate(async () => (await app.storedSettings())?.chartIndicators.length))
    .toBe(50);
  await openStorePage(page);
  // The active instrument is awaited first, because `select` reads the state as it is at that
  // moment and doesn't wait for stored settings.
  const kept = await page.evaluate(async () => ({
    active: await app.first(app.selectActiveInstrument),
    volume: app.select(app.selectSavedVolume({ instrument: 'EURUSD' })),
    chart: app.select(app.selectChartSettingsForSymbol({ symbol: 'GBPUSD' })),
    indicators: (await app.first(app.selectChartIndicators)).size,
  }));
  expect(kept).toMatchObject({
    active: { symbol: 'GBPUSD', feedId: 1 },
    volume: 50,
    chart: { zoom: 50, timeframeMinutes: 50, chartType: 0 },
    indicators: 50,
  });
});
