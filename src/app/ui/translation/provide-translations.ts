import { HttpClient } from '@angular/common/http';
import {
  type EnvironmentProviders,
  inject,
  makeEnvironmentProviders,
  provideAppInitializer,
} from '@angular/core';
import {
  TranslateLoader,
  type TranslationObject,
  TranslateService,
  provideTranslateLoader,
  provideTranslateService,
} from '@ngx-translate/core';
import { type Observable, catchError, forkJoin, map, of, shareReplay } from 'rxjs';

export const FALLBACK_LANGUAGE = 'en';

/** Fills each language up with English, so that no text is ever shown as its key. */
class FileLoader extends TranslateLoader {
  private readonly http = inject(HttpClient);
  private readonly english = this.file(FALLBACK_LANGUAGE).pipe(shareReplay(1));

  getTranslation(language: string): Observable<TranslationObject> {
    if (language === FALLBACK_LANGUAGE) return this.english;
    const own = this.file(language).pipe(catchError(() => of({})));
    return forkJoin([this.english, own]).pipe(map(([english, texts]) => ({ ...english, ...texts })));
  }

  private file(language: string): Observable<TranslationObject> {
    return this.http.get<TranslationObject>(`assets/i18n/${language}.json`);
  }
}

/** Texts come from one file a language; what a language lacks is shown in English. */
export function provideTranslations(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideTranslateService({
      fallbackLang: FALLBACK_LANGUAGE,
      loader: provideTranslateLoader(FileLoader),
    }),
    // the first screen waits for its words
    provideAppInitializer(() => inject(TranslateService).use(FALLBACK_LANGUAGE)),
  ]);
}
