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
import { type Observable, catchError, of } from 'rxjs';

export const FALLBACK_LANGUAGE = 'en';

class FileLoader extends TranslateLoader {
  private readonly http = inject(HttpClient);

  /** A language without a file is shown in English. */
  getTranslation(language: string): Observable<TranslationObject> {
    return this.http.get<TranslationObject>(`assets/i18n/${language}.json`).pipe(catchError(() => of({})));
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
