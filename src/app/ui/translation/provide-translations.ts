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
import { type Observable, catchError, defer, forkJoin, map, of } from 'rxjs';
import { appLanguageOf } from '@core/locale/app-languages';
import { loadLanguage } from '@core/locale/language-files';
import { APP_ENVIRONMENT } from '@core/tokens';

export const FALLBACK_LANGUAGE = 'en';

/** What a language lacks is shown in English. */
class FileLoader extends TranslateLoader {
  /** A new build must not show the words of an older one. */
  private readonly build = inject(APP_ENVIRONMENT).buildNumber;

  getTranslation(language: string): Observable<TranslationObject> {
    if (language === FALLBACK_LANGUAGE) return this.file(language);
    const texts = this.file(language).pipe(catchError(() => of({})));
    // formats and names of countries are there as soon as the texts are
    return forkJoin([texts, loadLanguage(language)]).pipe(map(([own]) => own));
  }

  private file(language: string): Observable<TranslationObject> {
    // without the app's HTTP client: what looks after the session would have to be there before the first word
    return defer(async () => {
      const answer = await fetch(`assets/i18n/${appLanguageOf(language)}.json?c=${this.build}`);
      if (!answer.ok) throw new Error(`No texts for ${language}: ${answer.status}`);
      return (await answer.json()) as TranslationObject;
    });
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
