/*
 * Builds 60 sample deals when the module loads. Market, direction, status and volume follow the
 * index in cycles of different lengths, so their combinations keep shifting from row to row.
 */
import { Deal } from '@sdk/trading/deal';
import { Decimal } from '@core/codec/decimals';
import { DealModel, DealViewType } from '@store/positions/deal-model';

const markets = [
  ['TSLA.nq', 'Tesla Inc', 'USD', 'USD'],
  ['EURUSD', 'Euro / US dollar', 'EUR', 'USD'],
  ['BRK.B.ny', 'Berkshire Hathaway Inc, Class B, New York Stock Exchange', 'USD', 'USD'],
  ['XAUUSD', 'Gold', 'XAU', 'USD'],
] as const;
const results = [182.4, -1234.8, 0, 12.05];

/** Deals of every kind that a row can show. */
export const sampleDeals = Array.from({ length: 60 }, (_, index) => {
  // Index 6, for example, is BRK.B.ny with a result of 0, sold, closed and with a volume of 100.
  const [instrument, instrumentDescription, marginCurrency, profitCurrency] = markets[index % 4]!;
  const deal = new DealModel();
  Object.assign(deal, {
    id: String(index + 1),
    instrument,
    instrumentDescription,
    marginCurrency,
    profitCurrency,
    direction: index % 3 ? 'buy' : 'sell',
    status: index % 7 === 6 ? 'closed' : 'open',
    volume: index % 5 ? 100 : 25.5,
    openPrice: new Decimal(251.4, 2),
    netProfit: new Decimal(results[index % 4]!, 2),
    closeTime: Date.now(),
  } satisfies Partial<Deal>);
  // These are the EURUSD rows, 15 of the 60.
  if (index % 4 === 1)
    Object.assign(deal, { signalTraderId: 7, signalOpeningOrderId: '8', signalDealId: '9' });
  // The same condition as for the closed status above; the two must change together.
  if (index % 7 === 6) deal.secondaryValueViewType = DealViewType.CLOSETIME;
  return deal;
});
