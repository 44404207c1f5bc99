/*
 * Drives the portfolio history in a browser and compares what it shows with trades fetched
 * straight from the trading service. Rows read from the screen are reduced to text, kind, amount
 * and day, and those values feed the checks of order, period and totals. Requests recorded by the
 * test show which days the page asked for. Failures, delays and held answers are set on the broker
 * before the step that triggers the request, because they act on requests still to be answered.
 */
import type { Page } from '@playwright/test';
import { firstValueFrom as one } from 'rxjs';
import { ResultCode } from '@core/errors/result-code';
import { decimalText } from '@core/text/number-text';
import { DealField } from '@sdk/trading/deal';
import { TradingService } from '@sdk/trading/trading-service';
import { expectNoBarrier } from '../support/barriers';
import { button } from '../support/fixtures';
import {
  choose,
  enter,
  expect,
  figure,
  numberOf,
  openSegment,
  readToEnd,
  test,
  valueOf,
} from './portfolio-client';

const { commands } = TradingService;
const DAY = 86_400_000;

// The browser runs in UTC so that the days picked on the page match the limits computed below with
// setUTCHours and Date.UTC.
test.use({ timezoneId: 'UTC' });

/**
 * Takes the last two lines of a row as amount and date, so a row may have any number of lines
 * before them. A date such as 05.03.2024 is split, reversed and joined to 2024-03-05, which
 * Date.parse reads as midnight UTC.
 */
async function readHistory(page: Page) {
  return (await readToEnd(page)).map((lines) => {
    const [amount = '', date = ''] = lines.slice(-2);
    const text = lines.join(' ');
    // Buy or Sell counts with a space on both sides, which the join with spaces provides between
    // lines. The trade test runs first, so it wins over Dividend, and what matches neither is a
    // transfer.
    const kind = / (Buy|Sell) /.test(text) ? 'trade' : /Dividend/.test(text) ? 'payment' : 'transfer';
    return { text, kind, amount: numberOf(amount), day: Date.parse(date.split('.').reverse().join('-')) };
  });
}
type Row = Awaited<ReturnType<typeof readHistory>>[number];

/**
 * The rows must be the complete list of the period, since the totals are rebuilt from them.
 * Polling allows for figures that arrive after the rows, and two digits of closeness absorb the
 * rounding error of adding floating-point amounts.
 */
async function expectSums(page: Page, rows: readonly Row[]) {
  const sum = (kind: string) => rows.reduce((total, row) => total + (row.kind === kind ? row.amount : 0), 0);
  await expect.poll(() => valueOf(figure(page, 'Realised profit'))).toBeCloseTo(sum('trade'), 2);
  await expect.poll(() => valueOf(figure(page, 'Payments'))).toBeCloseTo(sum('payment'), 2);
}

/**
 * Equal neighbours pass. Negated values test a falling order: days 3, 2, 2 become -3, -2, -2,
 * which rises.
 */
const expectRising = (values: number[]) => expect(values).toEqual([...values].sort((a, b) => a - b));
/**
 * Sorted, so that two lists in different orders compare equal exactly when they hold the same
 * rows; a lost or doubled row shows.
 */
const texts = (rows: readonly Row[]) => rows.map(({ text }) => text).sort();

test('merges trades, transfers and payments in every order and period', async ({
  page,
  books,
  broker,
  sent,
}) => {
  // a parameter in the address must not send the sorting to another list
  await enter(page, '/portfolio/history?utm_source=mail');
  const all = await readHistory(page);
  const trades = await one(
    books.trading.tradingTradesGet({ accountId: books.account().id, status: 'trade', take: 1000 }),
  );
  expect(all.filter(({ kind }) => kind === 'trade')).toHaveLength(trades.length);
  expectRising(all.map(({ day }) => -day));
  await expectSums(page, all);
  await expectNoBarrier(page, 'history');

  await choose(page, /^Sorted by/, 'Net profit');
  const byMoney = await readHistory(page);
  expectRising(byMoney.map(({ amount }) => amount));
  expect(texts(byMoney)).toEqual(texts(all));

  await choose(page, /^Sorted by/, 'Instrument');
  const byInstrument = await readHistory(page);
  // Instrument sorting has to put transfers last: they map to 1, while trades and payments map to
  // 0.
  expectRising(byInstrument.map(({ kind }) => Number(kind === 'transfer')));
  expect(texts(byInstrument)).toEqual(texts(all));

  await choose(page, /^Sorted by/, 'Time');
  const now = new Date();
  // setUTCHours returns the timestamp and also moves `now` itself to midnight; the date and
  // weekday read from it below stay the same.
  const today = now.setUTCHours(0, 0, 0, 0);
  const asked = () => sent(commands.tradingTradesGet).at(-1);
  // Each number is the count of days back to the start of the period. Weeks start on Sunday, where
  // getUTCDay is 0, so a Wednesday goes back 3; the 15th goes back 14, to the 1st.
  for (const [period, days] of [
    ['Today', 0],
    ['This week', now.getUTCDay()],
    ['This month', now.getUTCDate() - 1],
  ] as const) {
    await choose(page, 'Period', period);
    await expect.poll(() => Number(asked()?.['u22'])).toBe(today - days * DAY);
  }

  await test.step('a late page of the period before stays out of the chosen days', async () => {
    await choose(page, 'Period', 'All time');
    await expect(page.getByRole('listitem').nth(10)).toBeAttached();
    await choose(page, 'Period', 'Choose dates');
    const calendar = page.locator('kx-modal-calendar');
    await button(calendar, 'Previous month').click();
    await button(calendar, /^1 \w+ \d{4}$/).click();
    await button(calendar, /^To/).click();
    await button(calendar, /^20 \w+ \d{4}$/).click();
    // The last request before scrolling, kept to notice when the loader asks for a further page.
    const before = asked();
    // Three seconds keep that further page of the old period under way while the new days are set.
    // Without the delay it would arrive too early to test anything.
    broker.controls.answerLate(3000);
    await page.locator('kx-paged-rows kx-loader').evaluate((loader) => loader.scrollIntoView());
    await expect.poll(asked).not.toBe(before);
    await button(calendar, 'Set').click();
    // Month -1 is valid in Date.UTC: in January it gives December of the year before.
    const from = Date.UTC(now.getUTCFullYear(), now.getUTCMonth() - 1);
    // The end is inclusive: the 1st plus 20 days is the start of the 21st, and one millisecond
    // less is the end of the 20th.
    await expect.poll(asked).toMatchObject({ u22: String(from), u23: String(from + 20 * DAY - 1) });
    broker.controls.answerLate(0);
    // One day of slack on both sides allows for the server's zone, and the sums must then fit
    // these rows alone.
    const rows = await readHistory(page);
    // the server counts days in its own zone
    expect(rows.filter(({ day }) => day < from - DAY || day > from + 20 * DAY)).toEqual([]);
    await expectSums(page, rows);
  });
});

test('says that the history failed, loads it again, and opens a closed trade', async ({
  page,
  books,
  broker,
}) => {
  broker.controls.failNext(commands.tradingSearchPayments.id, ResultCode.ERR_SECURITY);
  await enter(page, '/portfolio/history');
  const retry = button(page.locator('kx-error'), 'Try again');
  await retry.click();
  const sums = page.locator('kx-history-sums dd');
  await expect(sums).toHaveCount(3);
  // The sums fail separately here, and they have to vanish rather than keep figures of the period
  // before.
  broker.controls.failNext(commands.tradingTradesGetSum.id, ResultCode.ERR_SECURITY);
  await choose(page, 'Period', 'All time');
  await expect(retry).toBeVisible();
  await expect(sums).toHaveCount(0);
  await retry.click();
  await expect(sums).toHaveCount(3);

  broker.controls.failNext(commands.tradingTradesGet.id, ResultCode.ERR_SECURITY);
  const moreRows = button(page.locator('kx-paged-rows'), 'Try again');
  // Repeated as a whole, because loading more rows changes which one is last; the short timeout
  // leads quickly to the next scroll.
  await expect(async () => {
    await page.locator('kx-history-item').last().scrollIntoViewIfNeeded();
    await expect(moreRows).toBeVisible({ timeout: 500 });
  }).toPass();
  await moreRows.click();
  await expect(moreRows).toHaveCount(0);
  expect((await readHistory(page)).length).toBeGreaterThan(20);
  await page.reload();

  await page.locator('button kx-history-item').first().click();
  const [trade] = await one(
    books.trading.tradingTradesGet({
      accountId: books.account().id,
      status: 'trade',
      sortBy: -DealField.closeTime,
      take: 1,
    }),
  );
  await expect(page).toHaveURL(`/history/rec/${trade!.id}`);
  await expect(page.locator('kx-deal-header')).toContainText(trade!.instrument!);
  const { openPrice, closePrice, netProfit, commission, swap, profit } = trade!;
  // An array makes toHaveText check the number and the order of the figures as well as their text.
  await expect(page.locator('kx-figures dd')).toHaveText(
    [openPrice, closePrice, netProfit, commission, swap, profit].map((figure) => decimalText(figure)),
  );
  await expectNoBarrier(page, 'closed trade');

  await page.reload();
  await expect(page.getByText("This trade isn't loaded")).toBeVisible();
  await button(page, 'History').click();
  await expect(page.locator('kx-history-item').first()).toBeVisible();
});

test('follows a client who was here before his new account', async ({ page, books, broker, sent }) => {
  const { id } = books.account('Euro');
  await enter(page, '/accounts');
  await expect(page.locator('kx-account-card').first()).toBeVisible();
  // Held from here on, so the account change and the opening of the history both happen before an
  // answer arrives.
  broker.controls.holdAnswers();
  await page.getByText('Euro account').click();
  await button(page, 'Back').click();
  await button(page, 'Portfolio').click();
  await openSegment(page, 'History');
  // Exactly one request may go out; another would mean the history was also asked for elsewhere
  // along the way.
  await expect.poll(() => sent(commands.tradingTradesGet)).toHaveLength(1);
  broker.controls.releaseAnswers();

  await expect(page.getByRole('heading')).toContainText(`#${id}, EUR`);
  const trades = await one(
    books.trading.tradingTradesGet({
      accountId: id!,
      status: 'trade',
      sortBy: -DealField.closeTime,
      take: 1000,
    }),
  );
  await expect(page.locator('button kx-history-item').first()).toContainText(
    decimalText(trades[0]!.netProfit),
  );
  const results = (await readHistory(page)).filter(({ kind }) => kind === 'trade');
  // Compared without sorting, so the order of the rows has to match the service's order too.
  expect(results.map(({ amount }) => amount)).toEqual(trades.map(({ netProfit }) => netProfit!.value));
});
