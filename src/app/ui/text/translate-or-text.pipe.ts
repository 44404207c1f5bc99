import { Pipe, type PipeTransform, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';

/** For texts that are either translation keys or ready to show. */
@Pipe({ name: 'kxTranslate' })
export class TranslateOrTextPipe implements PipeTransform {
  private readonly translations = inject(TranslateService);

  transform(keyOrText: string, parameters?: Record<string, unknown>): string {
    const text: unknown = this.translations.instant(keyOrText, parameters);
    return text && typeof text === 'string' ? text : keyOrText;
  }
}
