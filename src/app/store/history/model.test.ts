/*
 * Tests the merged history against a simulated server, whose sorted lists are cut into the ranges
 * that the merge asks for. Generated lists compare the paged result with a single sort of
 * everything. Fixed cases cover trades that are closed while paging, the sort orders, the names of
 * transactions and the sums.
 */
import fc from 'fast-check';
import { create, createFromNumber } from '@core/codec/decimals';
import { decimalText } from '@core/text/number-text';
import { fill } from '@core/codec/record';
import { Deal } from '@sdk/trading/deal';
import { Payment } from '@sdk/trading/payment';
import { TransactionKind, TransactionOrigin, WalletTransaction } from '@sdk/wallet/wallet';
import { addHistorySums } from './actions';
import { HistoryItem } from './history-item';
import { type BySource, bySource, historyOrder, mergePage, nextRange, noRest, total } from './model';
import { tradeHistoryReducer } from './reducer';

/**
 * Well below the longest generated list of 45, so that many runs need several pages.
 */
const NEED = 10;
type Facts = { second: number; money: number; instrument: string };

const recordOf = {
  trades: ({ second, money, instrument }: Facts) =>
    fill(Deal, { closeTime: second * 1000, netProfit: createFromNumber(money, 2), instrument }),
  payments: ({ second, money, instrument }: Facts) =>
    fill(Payment, { time: second * 1000, grossPayment: createFromNumber(money, 2), instrument }),
  // A wallet transaction keeps its seconds where the other two are given milliseconds; the row's
  // closeTime makes them comparable again.
  transactions: ({ second, money }: Facts) => fill(WalletTransaction, { time: second, value: money }),
};

/** Pages through a server's sorted lists until a page brings nothing. */
function pagesOf(server: BySource<readonly HistoryItem[]>, sortValue: number) {
  const pages: HistoryItem[][] = [];
  for (let rest = noRest; ;) {
    const values = bySource((source) => {
      // After a full first page with seven trades out of ten fetched, the next range skips 10 and
      // takes 3.
      const { skip, take } = nextRange(rest[source], NEED);
      return server[source].slice(skip, skip + take);
    });
    const page = mergePage(rest, { values, need: NEED, sortValue });
    if (!page.rows.length) return pages;
    pages.push(page.rows);
    rest = page.rest;
  }
}

describe('the merged history', () => {
  // The facts come from small ranges, so that equal times, amounts and instruments are frequent
  // and the order of equal rows is really tested.
  it('shows every record once and in order, equal ones as deal, payment, transaction', () => {
    const list = fc.array(
      fc.record({
        second: fc.integer({ min: 1, max: 60 }),
        money: fc.integer({ min: -20, max: 20 }),
        instrument: fc.constantFrom('AAPL.nq', 'EURUSD', 'KO.ny', 'WTI'),
      }),
      { maxLength: 45, size: 'max' },
    );
    const lists = fc.record(bySource(() => list));
    fc.assert(
      fc.property(lists, fc.constantFrom(1, -1, 2, -2, 3, -3), (facts, sortValue) => {
        const order = historyOrder(sortValue);
        // Each list must be sorted as the merge sorts, since the merge compares nothing but the
        // first waiting row of each source.
        const server = bySource((source) =>
          facts[source].map((one) => new HistoryItem(recordOf[source](one))).sort(order),
        );
        // The sort is stable, so equal rows stay in the order of this concatenation, which is also
        // the one in which the merge prefers its sources.
        const all = [...server.trades, ...server.payments, ...server.transactions].sort(order);
        const pages = pagesOf(server, sortValue);
        // indexOf compares by identity, so rows with the same content are told apart. The result
        // must be 0, 1, 2 and so on: a missing, repeated or misplaced row breaks it.
        expect(pages.flat().map((row) => all.indexOf(row))).toEqual([...all.keys()]);
        expect(pages.every(({ length }) => length <= NEED)).toBe(true);
      }),
    );
  });

  it('leaves out what comes again after a trade was closed between two pages', () => {
    const tradeAt = (second: number) =>
      new HistoryItem(
        fill(Deal, { id: `${second}`, closeTime: second * 1000, netProfit: createFromNumber(1) }),
      );
    // Older than every trade, it has to wait in the buffer until the trades have run out.
    const payment = new HistoryItem(recordOf.payments({ second: 1, money: 1, instrument: 'WTI' }));
    let trades = Array.from({ length: 25 }, (_, index) => tradeAt(100 - index));
    const old = trades;
    const shown: HistoryItem[] = [];
    // A fixed number of rounds, since a page can be empty before the end. The second page gets the
    // trade of second 91 again and shows nine rows, up to 82. The third then asks for one record,
    // gets 82 once more and shows nothing.
    for (let rest = noRest, page = 0; page < 30; page++) {
      const server = { trades, payments: [payment], transactions: [] };
      const values = bySource((source) => {
        const { skip, take } = nextRange(rest[source], NEED);
        return server[source].slice(skip, skip + take);
      });
      const merged = mergePage(rest, { values, need: NEED, sortValue: -1 }, shown);
      shown.push(...merged.rows);
      rest = merged.rest;
      // No trade is added after the fifteenth page, so that the remaining rounds can reach the end
      // of the list. The added ones stand before the range already read and are not expected in
      // the result.
      if (page < 15) trades = [tradeAt(200 + page), ...trades];
    }
    expect(shown).toEqual([...old, payment]);
  });

  // Between 3 and -3 the trade and the payment change places, while the transaction stays last.
  it.each([
    [-1, ['payments', 'transactions', 'trades']],
    [2, ['transactions', 'trades', 'payments']],
    [3, ['payments', 'trades', 'transactions']],
    [-3, ['trades', 'payments', 'transactions']],
  ] as const)('sorted by %i is %j', (sortValue, expected) => {
    const rows = {
      trades: new HistoryItem(recordOf.trades({ second: 1, money: 2, instrument: 'WTI' })),
      payments: new HistoryItem(recordOf.payments({ second: 3, money: 3, instrument: 'AAPL.nq' })),
      transactions: new HistoryItem(recordOf.transactions({ second: 2, money: -5, instrument: '' })),
    };
    const server = bySource((source) => [rows[source]]);
    expect(pagesOf(server, sortValue)).toEqual([expected.map((source) => rows[source])]);
  });
});

// The icon depends on transfers alone: a dividend payout of 5 still gets the withdraw icon, and a
// transfer of 0 the deposit one.
it.each([
  [{ kind: TransactionOrigin.DividendPayout, value: 5 }, 'history.trade.cashcorrection', 'withdraw'],
  [
    { operation: TransactionKind.TRN_EXTERNAL_TRANSFER, value: -50 },
    'history.transaction.typeWithdraw',
    'withdraw',
  ],
  [
    { operation: TransactionKind.TRN_INTERNAL_TRANSFER, value: 0 },
    'history.transaction.typeDeposit',
    'deposit',
  ],
  [{ operation: TransactionKind.TRN_BLOCK, value: 5 }, null, 'withdraw'],
])('names the transaction %j', (values, instrument, icon) => {
  const row = new HistoryItem(fill(WalletTransaction, values));
  expect([row.instrument, row.icon, row.id]).toEqual([instrument, icon, null]);
});

// The sum keeps its trailing zeros, as 3.10 shows, and two absent sums make 0.
it.each([
  ['12.50', '-2.25', '10.25'],
  ['0', '-126.14', '-126.14'],
  ['1000', '-0.50', '999.50'],
  ['3.10', '0', '3.10'],
  [null, null, '0'],
])('sums up gains of %s and losses of %s', (gains, losses, sum) => {
  expect(decimalText(total({ positiveSum: create(gains), negativeSum: create(losses) }))).toBe(sum);
});

it('keeps the cents of the transfers while there are no trades', () => {
  // Both zeros have no digits, so the reducer passes undefined as the digit count, and the half of
  // 100.5 isn't lost.
  const [trades, payments] = [createFromNumber(0, 0), createFromNumber(0, 0)];
  const { transSum } = tradeHistoryReducer(undefined, addHistorySums({ trades, trans: 100.5, payments }));
  expect(decimalText(transSum)).toBe('100.5');
});
