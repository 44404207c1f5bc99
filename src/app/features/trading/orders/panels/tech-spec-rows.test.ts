/*
 * Checks which trading terms get a row and how their values read. The translator returns its key,
 * so the expected texts hold keys.
 */
import { fill } from '@core/codec/record';
import { InstrumentRule } from '@sdk/accounts/instrument-rule';
import { Instrument, InstrumentCategory, SwapMode } from '@sdk/instruments/instrument';
import { conversionMarkup, mainSpecRows, moreSpecRows } from './tech-spec-rows';

describe('the rows of the trading terms', () => {
  const swaps = { swapLong: -7.2, swapShort: 1 };

  // Day 0 is a Sunday and has a row, while day 10 has none, and neither has a markup of 3 in mode
  // 0.
  it.each([
    [{ ...swaps, swapMode: SwapMode.SM_INTEREST_RATE }, { swap: false }, ['0% / 0%']],
    [
      { ...swaps, swapMode: SwapMode.SM_TICKS },
      { swap: true, tradingRestrictions: 0 },
      ['-7.2 / 1', 'instruments.trade-restr.0'],
    ],
    [{ tripleSwapDay: 0, tickSize: 1e-7 }, {}, ['0 / 0', '0.0000001', 'utils.Sunday']],
    [{ tripleSwapDay: 10, markup: 3, markupMode: 0 }, { minContracts: 0 }, ['0 / 0']],
  ])('of %j under %j', (instrument, rule, values) => {
    // Both lists run one after the other, so the expected values of the main rows come before
    // those of the unfolded ones.
    const rows = [mainSpecRows, moreSpecRows].flatMap((rowsOf) =>
      rowsOf(fill(Instrument, instrument), fill(InstrumentRule, rule), (key) => key),
    );
    expect(rows.map(({ value }) => value)).toEqual(values);
  });

  it.each([
    [InstrumentCategory.CATEGORY_FOREX, 0.5, '0.25'],
    [InstrumentCategory.CATEGORY_FOREX, 0, undefined],
    [InstrumentCategory.CATEGORY_STOCK, 0.5, undefined],
  ])('of category %i halve a conversion markup of %d', (category, conversionMarkupPercent, shown) => {
    expect(conversionMarkup(fill(Instrument, { category, conversionMarkupPercent }))).toBe(shown);
  });
});
