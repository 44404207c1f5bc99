import { command, commandService, notification, raw, recordListCommand } from '../command-service';
import {
  ChartEvents,
  CorporateEventsFilter,
  DeletedTickerChange,
  Dividend,
  Earning,
  Split,
  TickerChange,
} from './corporate-events';

// prettier-ignore
const page = [
  'fromDate', 'toDate', 'symbol', 'symbols', 'countries', 'sortBy', 'take', 'skip',
  'includeDisabledInstruments',
] as const;

// prettier-ignore
export class CorporateEventsService extends commandService({
  findSplits: command(2102, CorporateEventsFilter, page, [Split]),
  findDividends: command(2104, CorporateEventsFilter, page, [Dividend]),
  corporateEventsAddSplit: command(2105, Split, ['symbol', 'date', 'ratioFrom', 'ratioTo']),
  corporateEventsAddDividend: command(2106, Dividend, ['symbol', 'date', 'amount']),
  deleteSplits: recordListCommand(2107, Split, raw),
  corporateEventsForceSplitsDividendsUpdate: command(2108),
  corporateEventsForceTickerChangesUpdate: command(2110),
  corporateEventsAddTickerChange: command(2111, TickerChange, ['symbol!', 'symbolNew!', 'dateReceived!',
    'date!']),
  findTickerChanges: command(2112, CorporateEventsFilter, ['fromDate', 'toDate', 'symbol'], [TickerChange]),
  findEarnings: command(2113, CorporateEventsFilter, page, [Earning]),
  deleteDividends: recordListCommand(2114, Dividend, raw),
  updateEarnings: recordListCommand(2115, Earning, raw),
  updateSplits: recordListCommand(2116, Split, raw),
  addDividends: recordListCommand(2117, Dividend, raw),
  addSplits: recordListCommand(2118, Split, raw),
  addEarnings: recordListCommand(2119, Earning, raw),
  updateDividends: recordListCommand(2120, Dividend, raw),
  findChartEvents: command(2122, CorporateEventsFilter, ['fromDate', 'toDate', 'symbol', 'sortBy'],
    ChartEvents),
  updateTickerChanges: recordListCommand(2124, TickerChange, raw),
  deleteTickerChanges: recordListCommand(2125, TickerChange, raw),
  deleteEarnings: recordListCommand(2126, Earning, raw),
  onStockSplit: notification(2150, [Split]),
  onStockDividend: notification(2151, [Dividend]),
  onStockTickersChange: notification(2152, [TickerChange]),
  onStockTickersDelete: notification(2153, [DeletedTickerChange]),
}) {}
