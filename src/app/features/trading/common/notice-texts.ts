import type { TranslateService } from '@ngx-translate/core';
import { CommandError } from '@core/errors/command-error';
import type { Direction, OrderType } from '@sdk/trading/enums';
import { type TradingError, TradingResultCode } from '@sdk/trading/trading-error';

/** What the server answered in place of doing it. */
export type TradingFailure = TradingError | CommandError;

export const isWrongPrice = (error: TradingFailure) =>
  !(error instanceof CommandError) && error.errorCode === TradingResultCode.kWrongPrice;

const outsideTradingHours: readonly (TradingResultCode | null)[] = [
  TradingResultCode.kServerOutsideTradingHours,
  TradingResultCode.kIntrumentOutsideTradingHours,
];

/** What the server wouldn't do. */
export interface RefusedRequest {
  /** What came with the refusal: the provider has words of its own. */
  readonly comment?: string | null;
  /** Any other request changes or ends what is there already. */
  readonly isNewOrder: boolean;
}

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
  reason(
    error: TradingFailure,
    { comment, isNewOrder }: RefusedRequest,
    values?: Readonly<Record<string, unknown>>,
  ): string {
    const unexplained = this.translate('error.trading.13');
    // a command that fails as a whole has another list of codes, with the same numbers
    if (error instanceof CommandError) return error.ErrorPayload.message || unexplained;
    const { errorCode } = error;
    if (errorCode === TradingResultCode.kExternalError && comment) return comment;
    const isTooLate = !isNewOrder && outsideTradingHours.includes(errorCode);
    const key = `error.trading.${isTooLate ? 'closed' : errorCode}`;
    const reason = this.translate(key, values);
    return reason && reason !== key ? reason : unexplained;
  }

  private translate(key: string, values?: Readonly<Record<string, unknown>>): string {
    return String(this.translations.instant(key, values));
  }
}
