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
import { type Observable, catchError, forkJoin, map, of } from 'rxjs';
import { appLanguageOf } from '@core/locale/app-languages';
import { loadLanguage } from '@core/locale/language-files';

export const FALLBACK_LANGUAGE = 'en';

/** What a language lacks is shown in English. */
class FileLoader extends TranslateLoader {
  private readonly http = inject(HttpClient);

  getTranslation(language: string): Observable<TranslationObject> {
    if (language === FALLBACK_LANGUAGE) return this.file(language);
    const texts = this.file(language).pipe(catchError(() => of({})));
    // formats and names of countries are there as soon as the texts are
    return forkJoin([texts, loadLanguage(language)]).pipe(map(([own]) => own));
  }

  private file(language: string): Observable<TranslationObject> {
    return this.http.get<TranslationObject>(`assets/i18n/${appLanguageOf(language)}.json`);
  }
}

/** Texts come from one file a language. */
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
