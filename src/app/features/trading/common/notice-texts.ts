import type { TranslateService } from '@ngx-translate/core';
import { CommandError } from '@core/errors/command-error';
import type { Direction, OrderType } from '@sdk/trading/enums';
import { type TradingError, TradingResultCode } from '@sdk/trading/trading-error';

/** What the server answered in place of doing it. */
export type TradingFailure = TradingError | CommandError;

export const isWrongPrice = (error: TradingFailure) =>
  !(error instanceof CommandError) && error.errorCode === TradingResultCode.kWrongPrice;

/** What the server wouldn't do. */
export interface RefusedRequest {
  /** What came with the refusal: the provider has words of its own. */
  readonly comment?: string | null;
  /** Any other request changes or ends what is there already. */
  readonly isNewOrder: boolean;
  readonly type?: OrderType | null;
}

type OtherTexts = Partial<Record<TradingResultCode, string>>;

const Code = TradingResultCode;
const unexplained = 'error.trading.13';
const closed = 'error.trading.closed';
const disabled = 'positions.dialog.disabled';
const blocks = 'orders.validations.block-reasons';

/** Who has placed a limit or stop order reads no advice to place one. */
const ofWaitingOrder: OtherTexts = {
  [Code.kServerOutsideTradingHours]: closed,
  [Code.kIntrumentOutsideTradingHours]: closed,
};

/** For what is there already nobody can choose another instrument or account. */
const ofWhatIsThere: OtherTexts = {
  ...ofWaitingOrder,
  [Code.kWhitelabelTradingUnavailable]: disabled,
  [Code.kAccountTradingDisabled]: `${blocks}.trading-disabled.account`,
  [Code.kAccountTradingForClose]: `${blocks}.trading-only-close.account`,
  [Code.kUnsupportedInstrumentForTrading]: disabled,
  [Code.kInstrumentTradingModeOnlyForClose]: `${blocks}.trading-only-close.instrument`,
  [Code.kInstrumentTradingModeDisabled]: disabled,
  [Code.kOrderDealWrongDirection]: unexplained,
  [Code.kExpectedReject]: disabled,
};

const otherTexts = ({ isNewOrder, type }: RefusedRequest): OtherTexts => {
  if (!isNewOrder) return ofWhatIsThere;
  return type === 'limit' || type === 'stop' ? ofWaitingOrder : {};
};

/** The words of the notices, in the current language. */
export class NoticeTexts {
  constructor(private readonly translations: TranslateService) {}

  /** The places of a notice's text are numbered from 0. */
  write(key: string, ...values: unknown[]): string {
    return this.translate(key, Object.fromEntries(values.map((value, place) => [place, value ?? ''])));
  }

  direction(direction: Direction | null): string {
    return this.translate(`utils.direction.${direction}`);
  }

  orderType(type: OrderType | null): string {
    return this.translate(`orders.type.${type}`);
  }

  /** Why the server refused it. `values` fill the text. */
  reason(error: TradingFailure, request: RefusedRequest, values?: Readonly<Record<string, unknown>>): string {
    // a command that fails as a whole has another list of codes, with the same numbers
    if (error instanceof CommandError) return error.ErrorPayload.message || this.translate(unexplained);
    const { errorCode, errorMessage } = error;
    if (errorCode === Code.kExternalError && request.comment) return request.comment;
    const key = (errorCode && otherTexts(request)[errorCode]) || `error.trading.${errorCode}`;
    const reason = this.translate(key, values);
    return (reason === key ? errorMessage : reason) || this.translate(unexplained);
  }

  private translate(key: string, values?: Readonly<Record<string, unknown>>): string {
    return String(this.translations.instant(key, values));
  }
}
