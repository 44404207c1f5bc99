/*
 * Turns an instrument and its rule into the rows of the trading terms. Both builders give
 * rowsWithValue a record by translation key, in which a term that doesn't apply is false, null,
 * undefined or zero, and leave it to that function to drop such rows. The conversion markup stands
 * apart as a bare text.
 */
import { dayjs } from '@core/text/dates';
import { decimalText } from '@core/text/number-text';
import type { InstrumentRule } from '@sdk/accounts/instrument-rule';
import { type Instrument, InstrumentCategory, SwapMode } from '@sdk/instruments/instrument';
import { type DetailRow, rowsWithValue } from '../detail-rows';

/**
 * Has to be caught before dayjs sees it: day(10) would roll over to the Wednesday of the next
 * week.
 */
const NO_DAY = 10;
const MARKUP_SHOWN = 1;

type Translate = (key: string) => string;

/** What is always in view. */
export function mainSpecRows(
  instrument: Instrument,
  rule: InstrumentRule,
  translate: Translate,
): DetailRow[] {
  const {
    currencyProfit,
    profitCurrencyDescription: currencyName,
    swapLong,
    swapShort,
    swapMode,
  } = instrument;
  const unit = swapMode === SwapMode.SM_INTEREST_RATE ? '%' : '';
  const leverage = rule.shortMarginRules?.[0]?.leverage;
  // With swaps off in the rule both ways read 0, whatever the instrument holds. Restrictions are
  // compared with null because 0 has a text of its own.
  return rowsWithValue({
    'instruments.specs.profit.currency': currencyName
      ? `${currencyProfit} (${currencyName})`
      : currencyProfit,
    'instruments.specs.interest': [swapLong, swapShort]
      .map((swap) => decimalText((rule.swap && swap) || 0) + unit)
      .join(' / '),
    'instruments.specs.tradeMode':
      rule.tradingRestrictions !== null && translate(`instruments.trade-restr.${rule.tradingRestrictions}`),
    'instruments.specs.leverage': leverage && `1:${leverage}`,
    'instruments.specs.minimumOrderVolume': rule.minContracts && decimalText(rule.minContracts),
    'instruments.specs.markup': instrument.markupMode === MARKUP_SHOWN && decimalText(instrument.markup ?? 0),
  });
}

/** What the client unfolds. */
export function moreSpecRows(
  instrument: Instrument,
  rule: InstrumentRule,
  translate: Translate,
): DetailRow[] {
  const { tickSize, tripleSwapDay: day, contractSize, contractName } = instrument;
  // The English locale is fixed since the day's name becomes part of a key, as in `utils.Sunday`.
  return rowsWithValue({
    'instruments.specs.tickSize': tickSize && decimalText(tickSize),
    'instruments.specs.tripleInterestDay':
      day !== null && day !== NO_DAY && translate(`utils.${dayjs().day(day).locale('en').format('dddd')}`),
    'instruments.specs.step.volume': rule.minStep && decimalText(rule.minStep),
    'instruments.specs.maximumOrderVolume': rule.maxContracts && decimalText(rule.maxContracts),
    'instruments.specs.contractSize': `${decimalText(contractSize)} ${contractName ?? ''}`.trim(),
  });
}

/** In percent, for one of the two ways; only a currency pair has one. */
export function conversionMarkup({ category, conversionMarkupPercent }: Instrument): string | undefined {
  // The check reads the finished text, so a half written as 0 gives nothing; 0.5 gives `0.25`.
  const half = decimalText((conversionMarkupPercent ?? 0) / 2, 0, 2);
  return category === InstrumentCategory.CATEGORY_FOREX && Number(half) > 0 ? half : undefined;
}
