import { inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { LanguageService } from '@core/locale/language.service';
import type { NotificationModel } from './notification.component';

/** A field error of the trading server has a `message`, an answer of the personal area a `msg`. */
export interface Refusal {
  readonly code?: string | null | undefined;
  readonly message?: string | null | undefined;
  readonly msg?: string | null | undefined;
}

export type RefusalText = (refusal: Refusal | null | undefined, fallbackKey: string) => string;

/** Why a server refused, ready to show: in our words where the language has some for the code, else in the server's. */
export function injectRefusalText(): RefusalText {
  const language = inject(LanguageService);
  const translations = inject(TranslateService);
  return (refusal, fallbackKey) =>
    (refusal?.code && language.hasTranslation(`error.lk.${refusal.code}`)) ||
    refusal?.message ||
    refusal?.msg ||
    translations.instant(fallbackKey);
}

/** A banner with a text that is ready to show. As a parameter, a server's words are never taken for markup. */
export const refusalNotice = (header: string, text: string | null | undefined): NotificationModel => ({
  severity: 'error',
  header,
  ...(text && { text: 'utils.verbatim', textParams: { text } }),
});
