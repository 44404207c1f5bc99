import { Injectable, inject } from '@angular/core';
import { TranslateService, TranslateStore } from '@ngx-translate/core';

@Injectable({ providedIn: 'root' })
export class LanguageService {
  private readonly translations = inject(TranslateService);
  private readonly texts = inject(TranslateStore);

  /** The language's own text with its placeholders, or nothing: where the server's words are the better fallback. */
  hasTranslation(key: string, language = this.translations.getCurrentLang()): string | undefined {
    const text: unknown = language && this.texts.getTranslationValue(language, key);
    return typeof text === 'string' ? text : undefined;
  }
}
