import { code, text } from '@core/codec/fields';
import { record } from '@core/codec/record';

/** Why the trading server refused an order or a deal that it had accepted as a command. */
export enum TradingResultCode {
  kNone = 0,
  kServerOutsideTradingHours = 1,
  kIntrumentOutsideTradingHours = 2,
  kWhitelabelTradingUnavailable = 3,
  kAccountTradingDisabled = 4,
  kAccountTradingForClose = 5,
  kUnsupportedInstrumentForTrading = 6,
  kInstrumentTradingModeOnlyForClose = 7,
  kInstrumentTradingModeOnlyBuy = 8,
  kInstrumentTradingModeOnlySell = 9,
  kInstrumentTradingModeDisabled = 10,
  kWrongPrice = 11,
  kPriceChanged = 12,
  kInternalError = 13,
  kWrongBidPrice = 14,
  kWrongAskPrice = 15,
  kNotEnoughFunds = 16,
  kDealNotExist = 17,
  kOrderDealWrongDirection = 18,
  kOrderDealWrongVolume = 19,
  kDealAlreadyClosed = 20,
  kAccountNotFound = 21,
  kOrderNotFound = 22,
  kOrderIsNotActive = 23,
  kMarginConversionRateNotFound = 24,
  kStopLimitLevelViolation = 25,
  kMinMaxStepContractsViolation = 26,
  kDealBeingClosed = 27,
  kExternalError = 28,
  kExternalLPIsNotReady = 29,
  kStopOutNoCancel = 30,
  kMinContractsViolation = 31,
  kMaxContractsViolation = 32,
  kStepContractsViolation = 33,
  kInconsistentOrderState = 34,
  kNonHedgingCopyTrade = 35,
  kCopyTradeDisabledForInstrument = 36,
  kCopyTradeBroadcastRestricted = 37,
  kExpectedReject = 38,
}

/** What became of an order or a deal: it succeeded when there is no code, or when the code is kNone. */
export class TradingError extends record({ errorCode: code<TradingResultCode>(1), errorMessage: text(2) }) {}
