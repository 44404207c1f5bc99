import {
  DOCUMENT,
  type EnvironmentProviders,
  Injectable,
  inject,
  makeEnvironmentProviders,
  provideAppInitializer,
} from '@angular/core';
import {
  TranslateDefaultParser,
  TranslateLoader,
  type TranslationObject,
  TranslateService,
  provideTranslateLoader,
  provideTranslateParser,
  provideTranslateService,
} from '@ngx-translate/core';
import {
  type Observable,
  catchError,
  combineLatest,
  defer,
  forkJoin,
  map,
  of,
  retry,
  startWith,
  switchMap,
  take,
  timer,
} from 'rxjs';
import { appLanguageOf } from '@core/locale/app-languages';
import { loadLanguage } from '@core/locale/language-files';
import { LocaleService } from '@core/locale/locale.service';
import { isSupported } from '@core/locale/supported-locales';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { isolateLeftToRight } from '@core/text/arabic';
import { APP_ENVIRONMENT } from '@core/tokens';

export const FALLBACK_LANGUAGE = 'en';

/** Milliseconds. */
const RETRY_PAUSE = 10_000;

/** What a language lacks is shown in English. */
class FileLoader extends TranslateLoader {
  /** A new build must not show the words of an older one. */
  private readonly build = inject(APP_ENVIRONMENT).buildNumber;

  getTranslation(language: string): Observable<TranslationObject> {
    if (language === FALLBACK_LANGUAGE) return this.file(language);
    const texts = this.file(language).pipe(catchError(() => this.later(language)));
    // formats and names of countries are there as soon as the texts are
    return combineLatest([texts, loadLanguage(language)]).pipe(map(([own]) => own));
  }

  /** Nobody waits for them, and they take the place of the English ones when they come. */
  private later(language: string): Observable<TranslationObject> {
    return timer(RETRY_PAUSE).pipe(
      switchMap(() => this.file(language)),
      retry(),
      startWith({}),
    );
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

@Injectable()
class DirectionParser extends TranslateDefaultParser {
  override interpolate(...call: Parameters<TranslateDefaultParser['interpolate']>): string | undefined {
    const text = super.interpolate(...call);
    return text && isolateLeftToRight(text);
  }
}

/** Texts come from one file a language. */
export function provideTranslations(): EnvironmentProviders {
  return makeEnvironmentProviders([
    provideTranslateService({
      loader: provideTranslateLoader(FileLoader),
      parser: provideTranslateParser(DirectionParser),
    }),
    provideAppInitializer(markPageLanguage),
    provideAppInitializer(loadFirstLanguage),
  ]);
}

/** Screen readers, the choice of fonts and the direction of sentences go by it. */
function markPageLanguage(): void {
  const page = inject(DOCUMENT).documentElement;
  inject(TranslateService).onLangChange.subscribe(({ lang }) => (page.lang = appLanguageOf(lang)));
}

/** The first screen waits for its words, in the language that the login is going to restore. */
function loadFirstLanguage(): Observable<unknown> {
  const translations = inject(TranslateService);
  const locales = inject(LocaleService);
  const own = inject(StorageService)
    .getText(StorageKeys.APP_LOCALE)
    .pipe(
      switchMap((stored) => (stored && isSupported(stored) ? of(stored) : locales.registerDeviceLocale())),
      switchMap((language) => translations.use(language).pipe(take(1))),
    );
  return forkJoin([translations.setFallbackLang(FALLBACK_LANGUAGE), own]);
}
