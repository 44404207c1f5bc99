import type { InstrumentBrief } from '@sdk/instruments/instrument';

/** What `kx-instrument-info` shows of an instrument. */
export const captionOf = (
  instrument: Pick<InstrumentBrief, 'symbol' | 'description' | 'currencyMargin' | 'currencyProfit'>,
) => ({
  symbol: instrument.symbol ?? '',
  description: instrument.description,
  marginCurrency: instrument.currencyMargin,
  profitCurrency: instrument.currencyProfit,
});
