/*
 * Drives the portfolio pages in a browser and compares what they show with what `books` reports,
 * or with trades placed through `books.trading`. `broker.controls` makes the next answers fail,
 * come late or be held, so it has to be set before the step that sends the request. `refuseNews`
 * works one level lower and answers subscriptions itself, on sockets that are opened after it was
 * called. Many expectations depend on that order: arm, act, wait for a visible sign, and then
 * check.
 */
import type { Page } from '@playwright/test';
import { firstValueFrom as one } from 'rxjs';
import { createFromNumber } from '@core/codec/decimals';
import { ResultCode } from '@core/errors/result-code';
import { NTF_DEAL } from '@core/network/message-ids';
import { decimalText } from '@core/text/number-text';
import { OrderField } from '@sdk/trading/order';
import { TradingService } from '@sdk/trading/trading-service';
import { encodeFrame } from '../../broker/frames';
import { handOn } from '../chart-engine/hand';
import { expectNoBarrier } from '../support/barriers';
import { boxAtRest } from '../support/finger';
import { button, visit } from '../support/fixtures';
import { watchLine } from '../support/line';
import {
  choose,
  enter,
  expect,
  expectToMove,
  figure,
  numberOf,
  openSegment,
  readToEnd,
  reloadWith,
  test,
} from './portfolio-client';

const { commands } = TradingService;

test('shows what each account is worth while prices move', async ({ page, books, broker }) => {
  // The list is asked for while the page loads, so the failure is armed first. It brings up the
  // error whose button is pressed below.
  broker.controls.failNext(commands.tradingDealGetList.id, ResultCode.ERR_SECURITY);
  await enter(page, '/portfolio');
  await button(page.locator('kx-error'), 'Try again').click();
  const rows = page.locator('kx-deal-item');
  await expect(rows).toHaveCount(5);
  await expect(page.getByRole('heading')).toHaveText(`Real #${books.account().id}, USD`);
  await expect(figure(page, 'Balance')).toHaveText(decimalText((await books.stats()).balance));
  await expectToMove(figure(page, 'Equity'));
  // Takes all figures in one call, so they belong to the same moment although prices move. Equity
  // has no default: if it is absent, the comparison fails instead of passing as 0.
  const [balance = 0, equity, profit = 0] = (await page.locator('kx-figures dd').allInnerTexts()).map(
    numberOf,
  );
  // Two digits allow a difference below 0.005: a balance of 1000.00 and a profit of -12.34 need an
  // equity of 987.66.
  expect(equity).toBeCloseTo(balance + profit, 2);
  await expectNoBarrier(page, 'portfolio');

  await test.step('the margin comes out on a tap, and goes with a swipe or the history', async () => {
    const level = figure(page, 'Margin level');
    await button(page, 'Margin figures').tap();
    await expect(level).toHaveText(/\d\.\d\d %/);
    // The mouse works with fixed page coordinates, so the height is taken once the box has stopped
    // moving. The drag then goes up 40 pixels in five steps, which gives the page moves in between
    // and not a single jump.
    const { y } = await boxAtRest(level);
    await page.mouse.move(200, y);
    await page.mouse.down();
    await page.mouse.move(200, y - 40, { steps: 5 });
    await page.mouse.up();
    await expect(level).toBeHidden();
    // The throw goes the other way, from 40 pixels above to 10 below, and brings the margin back.
    await (await handOn(page)).throw([200, y - 40], [200, y + 10]);
    await expect(level).toBeVisible();
    await openSegment(page, 'History');
    await openSegment(page, 'Positions');
    // Equity is awaited first, because `toBeHidden` also passes for an element that does not exist
    // yet.
    await expect(figure(page, 'Equity')).toBeVisible();
    await expect(level).toBeHidden();
  });

  await choose(page, /^Sorted by/, 'Instrument');
  await expect(rows).toContainText(['EURUSD', 'GER40', 'TSLA.nq', 'USDJPY', 'XAUUSD']);
  // Choosing the same sorting a second time turns it round, so the five names are expected in
  // reverse.
  await choose(page, /^Sorted by/, 'Instrument');
  await expect(rows).toContainText(['XAUUSD', 'USDJPY', 'TSLA.nq', 'GER40', 'EURUSD']);
  await rows.first().click();
  // After the second choice XAUUSD is on top. It opens under `/copy/position`, while the other
  // positions in these tests open under `/positions/deal`.
  await expect(page).toHaveURL(`/copy/position/${(await books.deal('XAUUSD'))!.id}?from=positions`);
  await page.goBack();

  await reloadWith(page, books.account('Shares'));
  await expect(page.locator('kx-figures dt')).toHaveText(['Portfolio', 'Invested', 'Available']);
  await expect(rows).toContainText(['AAPL.nq', 'KO.ny']);
  await reloadWith(page, books.account('Euro'));
  await expect(page.getByRole('heading')).toContainText(', EUR');
  await expect(figure(page, 'Balance')).toHaveText(decimalText((await books.stats('Euro')).balance));
  // An array given to `toHaveText` also fixes the number of rows, so this account must show this
  // one position and no other.
  await expect(rows).toHaveText([/TSLA.nq\s*Sell\s+10/]);
  await reloadWith(page, books.account('Savings'));
  await expect(page.locator('kx-empty')).toContainText('Nothing here yet');
  // An account without positions shows a profit of 0.00 and not a blank, and offers no sorting.
  await expect(figure(page, 'Open profit')).toHaveText('0.00');
  await expect(button(page, /^Sorted by/)).toBeHidden();
  await openSegment(page, 'History');
  await expect(page.locator('kx-history-sums dd').last()).toHaveText('0.00');
});

test('knows what happened while the list of positions was on its way', async ({
  page,
  books,
  broker,
  sent,
}) => {
  const accountId = books.account().id!;
  const closed = (await books.deal('USDJPY'))!;
  broker.controls.answerLate(3000, commands.tradingDealGetList.id);
  await enter(page, '/portfolio');
  // The request has to be out before the trades below are made. Otherwise they could be booked
  // before the list was asked for, and nothing would happen while it is on its way.
  await expect.poll(() => sent(commands.tradingDealGetList).length).toBe(1);
  const order = {
    accountId,
    type: 'market',
    contracts: 1000,
    instrument: 'GBPUSD',
    direction: 'buy',
  } as const;
  await one(books.trading.tradingOrder(order));
  const { id: dealId, instrument, contracts } = closed;
  // The later properties replace those spread from `order`, so this is a sell of the deal's own
  // instrument and whole size. Its `dealId` makes it close that deal.
  await one(
    books.trading.tradingOrder({ ...order, dealId, instrument, contracts: contracts!, direction: 'sell' }),
  );
  const rows = page.locator('kx-deal-item');
  // Five positions and the new GBPUSD make six: the closed USDJPY keeps its row, at the end.
  await expect(rows).toHaveCount(6);
  await expect(rows.filter({ hasText: 'GBPUSD' })).toBeVisible();
  await expect(rows.last()).toContainText('USDJPY');
});

test('cuts no figure off, however large the letters are', async ({ page, books }) => {
  const deal = (await books.deal('USDJPY'))!;
  await enter(page, '/portfolio');
  const figures = page.locator('kx-figures dd');
  // The second way to enlarge sets the text size variables themselves. The backslash reaches the
  // style sheet, where a dot within a variable's name has to be escaped.
  const letters = ['xs', 'sm', 'base', 'lg', '1\\.5xl'].map((size) => `--text-${size}: 1.75rem`).join(';');
  for (const address of ['/portfolio', `/positions/deal/${deal.id}`]) {
    for (const style of ['font-size: 150% !important', letters]) {
      await page.setViewportSize({ width: 360, height: 640 });
      // Loading the page anew drops the style of the round before, so the two enlargements never
      // add up. For the same reason the style is added after this step.
      await page.goto(address);
      // waits until they have slid in
      await figures.first().scrollIntoViewIfNeeded();
      await page.addStyleTag({ content: `:root { ${style} }` });
      const places = await figures.evaluateAll((all) =>
        all.map((one) => {
          // A range around the contents measures the text itself. The element's own box can stay
          // within its column while the text runs out of it.
          const text = document.createRange();
          text.selectNodeContents(one);
          const { left, right, top, bottom } = text.getBoundingClientRect();
          return { left, right, top, bottom };
        }),
      );
      for (const [index, one] of places.entries()) {
        expect(one.left).toBeGreaterThanOrEqual(0);
        expect(one.right).toBeLessThanOrEqual(360);
        // Two boxes are apart if one ends where the other begins, or earlier, on either axis.
        // Boxes from 0 to 100 and from 100 to 180 touch but do not overlap.
        const isBeside = (other: typeof one) =>
          other.left >= one.right ||
          other.right <= one.left ||
          other.top >= one.bottom ||
          other.bottom <= one.top;
        // The index keeps a figure from being compared with itself. Comparing with an empty list
        // makes a failure print the boxes that overlap.
        expect(places.filter((other, at) => at !== index && !isBeside(other))).toEqual([]);
      }
    }
  }
});

for (const [segment, figures, late] of [
  ['orders', 'kx-order-item', commands.tradingOrderGetList],
  ['history', 'kx-history-sums dd', commands.tradingTradesGetSum],
] as const) {
  test(`shows nothing under ${segment} of the account that the client has left`, async ({ page, broker }) => {
    await enter(page, '/accounts');
    await expect(button(page, 'Euro account')).toBeVisible();
    // Five seconds give the segment time to show its content before the heading changes to EUR.
    broker.controls.answerLate(5000, commands.tradingGetAccountsStats.id);
    await button(page, 'Euro account').click();
    await visit(page, `/portfolio/${segment}`);
    const shown = page.locator(figures);
    await expect(shown.first()).toBeVisible();
    broker.controls.answerLate(3000, late.id);
    await expect(page.getByRole('heading', { name: 'EUR' })).toBeVisible();
    // The limit of 1.5 seconds is shorter than the three seconds the next answer takes. The old
    // content therefore has to go by itself and not because new content replaces it.
    await expect(shown).toHaveCount(0, { timeout: 1500 });
    await expect(shown.first()).toBeVisible();
  });
}

/** From the next page on the server is too busy to tell of positions. It is asked again later and later. */
async function refuseNews(page: Page) {
  const news = { areRefused: true };
  // A route covers only sockets opened after it is set, so callers load a page next. With a
  // handler for the page's messages these are no longer forwarded by themselves, while the
  // server's messages still reach the page.
  await page.routeWebSocket(/./, (line) => {
    const server = line.connectToServer();
    line.onMessage((message) => {
      // A blank message would make `JSON.parse` throw. Read as `{}` it has no `m` and is passed
      // on.
      const { m, p } = JSON.parse(String(message).trim() || '{}');
      // `p` is read only once the message is known to be a subscription. The refusal carries the
      // request's own number, `p.r`, so the page can match it.
      if (!news.areRefused || m !== 'Subscribe' || !p.f.includes(NTF_DEAL)) return server.send(message);
      line.send(Buffer.from(encodeFrame({ requestId: p.r, errorCode: ResultCode.ERR_BUSY })));
    });
  });
  // The handler reads this object at every message, so a test ends the refusals by setting the
  // flag, without a reload.
  return news;
}
const patiently = { timeout: 60_000 };

test('shows what was closed while a busy server refused to tell of it', async ({ page, books, broker }) => {
  const other = (await books.deal('LUNAUSD', 'Practice'))!;
  const { id: dealId, accountId, instrument, contracts } = (await books.deal('USDJPY'))!;
  await enter(page, '/portfolio');
  const rows = page.locator('kx-deal-item');
  await expect(rows).toHaveCount(5);
  const news = await refuseNews(page);
  await page.reload();
  await expect(rows).toHaveCount(5);

  await test.step('and a position came whose screen had been left', async () => {
    // With the answers held, the screen is left while its loader still shows. The answer comes
    // after the return, and this position of another account must not add a sixth row.
    broker.controls.holdAnswers();
    await visit(page, `/positions/deal/${other.id}`);
    await expect(page.locator('kx-deal-wrapper kx-loader')).toBeVisible();
    await page.goBack();
    await expect(rows).toHaveCount(5);
    broker.controls.releaseAnswers();
  });

  const closing = { dealId, accountId: accountId!, instrument: instrument!, contracts: contracts! };
  // Placed while the news is still refused, so the page gets no notification of it. The row has to
  // go after a later subscription is accepted.
  await one(books.trading.tradingOrder({ ...closing, direction: 'sell', type: 'market' }));
  news.areRefused = false;
  await expect(rows).toHaveCount(4, patiently);
});

test('offers to ask again for a position, also after the news of positions have come late', async ({
  page,
  books,
  broker,
}) => {
  const line = watchLine(page);
  await enter(page, '/portfolio');
  await expect(page.locator('kx-deal-item')).toHaveCount(5);
  const news = await refuseNews(page);
  broker.controls.failNext(commands.tradingDealGet.id, ResultCode.ERR_BUSY);
  await page.goto(`/positions/deal/${(await books.deal('LUNAUSD', 'Practice'))!.id}`);
  await expect(button(page, 'Try again')).toBeVisible();
  news.areRefused = false;
  // The request for the list is the sign that the news has got through. The error must outlast it,
  // since its button is pressed only afterwards.
  await expect.poll(() => line.commands().has(commands.tradingDealGetList.id), patiently).toBe(true);
  await line.rests();
  await button(page, 'Try again').click();
  await expect(figure(page, 'Closing price')).toBeVisible();
});

/** Whatever a test refuses after this is for the next page. */
async function enterOrders(page: Page) {
  const line = watchLine(page);
  await enter(page, '/portfolio/orders');
  await expect(page.locator('kx-order-item').first()).toBeVisible();
  // A request still on its way could otherwise use up the single failure that a test arms next.
  await line.rests();
}

test('offers to ask again for the waiting orders, also after news of one of them', async ({
  page,
  books,
  broker,
}) => {
  await enterOrders(page);
  broker.controls.failNext(commands.tradingOrderGetList.id, ResultCode.ERR_BUSY);
  await page.reload();
  const tryAgain = button(page.locator('kx-error'), 'Try again');
  await expect(tryAgain).toBeVisible();
  const accountId = books.account().id!;
  // A buy limit waits until the price is down at 20, so this order joins the waiting ones and is
  // not filled at a higher price.
  const limit = { type: 'limit', direction: 'buy', contracts: 1, price: createFromNumber(20) } as const;
  await one(books.trading.tradingOrder({ accountId, instrument: 'NVDA.nq', ...limit }));
  await expect(page.locator('kx-toast')).toContainText('NVDA.nq');
  await tryAgain.click();
  // AAPL.nq is not the order just placed, so its row shows that the whole list was fetched and not
  // only the order from the news.
  await expect(page.locator('kx-order-item', { hasText: 'AAPL.nq' }).first()).toContainText('G.T.C');
});

test('offers to ask again for the past orders where none is waiting', async ({ page, books, broker }) => {
  await enterOrders(page);
  broker.controls.failNext(commands.tradingOrderGetHistory.id, ResultCode.ERR_BUSY);
  // The first request for past orders after this switch meets the failure, and the error must show
  // although there are no waiting orders to list.
  await reloadWith(page, books.account('Practice'));
  await button(page.locator('kx-error'), 'Try again').click();
  await expect(page.locator('kx-order-item').first()).toBeVisible();
});

test.describe(() => {
  // Makes the page write times in UTC, as `toISOString` does. Characters 11 to 15 of that text are
  // hours and minutes, which the BTCUSD row must contain.
  test.use({ timezoneId: 'UTC' });

  test('pages through the orders in each direction, and keeps them over a cut', async ({
    page,
    books,
    broker,
    sent,
  }) => {
    const accountId = books.account().id!;
    const working = await one(books.trading.tradingOrderGetList({ accountId }));
    // Reads up to 1000 past orders directly, then compares them with the rows found by scrolling.
    // Waiting orders come first, so with three of them the past ones begin at index 3. A negative
    // field means descending order.
    const expectAll = async (sortBy: number) => {
      const past = await one(books.trading.tradingOrderGetHistory({ accountId, sortBy, take: 1000 }));
      // The space at the end closes the number: "Buy 1 " does not match a row that says "Buy 10 ".
      const named = past.map(
        ({ instrument, direction, volume }) =>
          `${instrument} ${direction === 'buy' ? 'Buy' : 'Sell'} ${decimalText(volume)} `,
      );
      await expect(page.getByRole('listitem').nth(working.length)).toContainText(past[0]!.instrument!);
      const shown = (await readToEnd(page)).map((lines) => lines.join(' '));
      // `toEqual` compares length and order too, so a row lost or repeated where two pages meet
      // fails.
      expect(shown.slice(working.length)).toEqual(named.map((name) => expect.stringContaining(name)));
    };

    await enter(page, '/portfolio/orders');
    const rows = page.locator('kx-order-item');
    await expect(rows.filter({ hasText: 'AAPL.nq' }).first()).toContainText(/G\.T\.C\s*Expiration/);
    const expiry = new Date(working.find(({ instrument }) => instrument === 'BTCUSD')!.expirationTime!);
    await expect(rows.filter({ hasText: 'BTCUSD' }).first()).toContainText(
      expiry.toISOString().slice(11, 16),
    );
    await expectAll(-OrderField.sortingTime);

    await test.step('the way back leads to the row that was left, though the list begins with its first page', async () => {
      // The index is noted because `rows.last()` is looked up afresh at each use and may find
      // another row after the return.
      const place = await page.locator('[data-index]').last().getAttribute('data-index');
      await rows.last().click();
      await expect(page).toHaveURL(/\/orders\/order\/\d+/);
      await page.goBack();
      await expect(page.locator(`[data-index="${place}"]`)).toBeInViewport();
    });

    // a page that is refused hides none of the others, and comes with the next try
    broker.controls.failNext(commands.tradingOrderGetHistory.id, ResultCode.ERR_BUSY);
    await choose(page, /^Sorted by/, 'Volume');
    await expectAll(OrderField.volume);

    await test.step('a page that is lost with the line is asked for again', async () => {
      const pages = () => sent(commands.tradingOrderGetHistory).length;
      // The second choice of Volume turns the order, hence the negative field in the check that
      // ends this step.
      await choose(page, /^Sorted by/, 'Volume');
      await expect(page.locator('kx-paged-rows kx-loader')).toBeAttached();
      const before = pages();
      // Ten minutes is longer than the expectations wait, so the answer is as good as lost.
      broker.controls.answerLate(600_000);
      await page.locator('kx-paged-rows kx-loader').evaluate((loader) => loader.scrollIntoView());
      await expect.poll(pages).toBe(before + 1);
      await books.cut();
      // With four requests before, the scroll makes five, and after the cut there must be at least
      // seven.
      await expect.poll(pages).toBeGreaterThan(before + 2);
      // `expectAll` first looks for the first past order behind the waiting ones, so the list has
      // to stand at its top again.
      await page.locator('kx-paged-rows > div').evaluate((box) => box.scrollTo(0, 0));
      await expectAll(-OrderField.volume);
    });

    await rows.last().click();
    await expect(page).toHaveURL(/\/orders\/order\/\d+/);
  });
});
