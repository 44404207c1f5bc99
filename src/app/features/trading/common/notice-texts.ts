import type { TranslateService } from '@ngx-translate/core';
import { CommandError } from '@core/errors/command-error';
import type { Direction, OrderType } from '@sdk/trading/enums';
import type { TradingError } from '@sdk/trading/trading-error';

/** What the server answered in place of doing it. */
export type TradingFailure = TradingError | CommandError;

export const codeOf = (error: TradingFailure) =>
  error instanceof CommandError ? error.ErrorCode : error.errorCode;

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

  reason(error: TradingFailure, values?: Readonly<Record<string, unknown>>): string {
    if (!(error instanceof CommandError) && !error.errorCode) return error.errorMessage ?? '';
    return this.translate(`error.trading.${codeOf(error)}`, values);
  }

  private translate(key: string, values?: Readonly<Record<string, unknown>>): string {
    return String(this.translations.instant(key, values));
  }
}
