import { Pipe, type PipeTransform, inject } from '@angular/core';
import { TranslateService, getValue } from '@ngx-translate/core';

/** For texts that are either translation keys or ready to show. */
@Pipe({ name: 'kxTranslate' })
export class TranslateOrTextPipe implements PipeTransform {
  private readonly translations = inject(TranslateService);

  transform(keyOrText: string, parameters?: Record<string, unknown>): string {
    const texts = this.translations.getTranslations(this.translations.getCurrentLang() ?? '');
    const known = keyOrText && getValue(texts, keyOrText);
    return known && typeof known === 'string' ? this.translations.instant(keyOrText, parameters) : keyOrText;
  }
}
