import type { InstrumentFeed } from '@core/state/state';
import { decimalText } from '@core/text/number-text';
import type { Watchlist } from '@sdk/instruments/watchlist';
import type { LastPriceModel, QuoteModel } from '@store/quotes/model';

export const rowsOf = (list: Watchlist): InstrumentFeed[] =>
  (list.instruments ?? []).map(({ instrument, feedId }) => ({
    symbol: instrument ?? '',
    feedId: feedId ?? 0,
  }));

type Closed = Pick<QuoteModel, 'digits' | 'lastSessionClosingPrice'>;

/** As a row shows them. */
export interface RowFigures {
  last: string;
  /** Since the last session's close, whatever the list's timeframe. */
  changePct: string;
  change: 'up' | 'down';
  volume: string;
}

/** `trade` is the last one, where the source reports trades; elsewhere the bid stands for it. */
export function rowFigures(
  quote: Closed & Pick<QuoteModel, 'decimalBid'>,
  trade: (Closed & Pick<LastPriceModel, 'decimalPrice' | 'dailyVolume'>) | null,
  volumeDecimals: number | null,
): RowFigures {
  const price = trade ? trade.decimalPrice : quote.decimalBid;
  const { lastSessionClosingPrice, digits } = trade ?? quote;
  const close = lastSessionClosingPrice / 10 ** digits;
  const changePct = `${decimalText(((price - close) / close) * 100, 2)}%`;
  return {
    last: price.toFixed(quote.digits),
    changePct,
    change: changePct.startsWith('-') ? 'down' : 'up',
    volume: trade ? (trade.dailyVolume / 10 ** (volumeDecimals ?? 0)).toFixed(0) : '',
  };
}
