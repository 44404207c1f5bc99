/*
 * Loads a language's date and number formats and its country names on demand. loadLanguage fetches
 * both, registers the formats with Angular and puts the names into a map, from which
 * CountryProvider reads them through countriesIn. Both are filed under the code that was asked
 * for, which need not be a key of the table. Until a load has finished, countriesIn gives
 * undefined and CountryProvider uses its English names.
 */
import { registerLocaleData } from '@angular/common';
import english from '@angular/common/locales/en';
import { appLanguageOf } from './app-languages';

/** A country's official name comes first of its names. */
export interface CountryFile {
  /**
   * The value is one name or a list of names, so a reader has to handle both. CountryProvider
   * wraps and flattens it, then takes the first.
   */
  readonly countries: Readonly<Record<string, string | readonly string[]>>;
}

/**
 * A function and not a promise, so that building the table fetches nothing; the import starts with
 * the call.
 */
type Loads<Content> = () => Promise<{ readonly default: Content }>;

/** How each language writes dates and numbers, and names countries. English has come with the app. */
const languageFiles: Readonly<Record<string, [formats: Loads<unknown>, countries: Loads<CountryFile>]>> = {
  ar: [() => import('@angular/common/locales/ar'), () => import('i18n-iso-countries/langs/ar.json')],
  cs: [() => import('@angular/common/locales/cs'), () => import('i18n-iso-countries/langs/cs.json')],
  da: [() => import('@angular/common/locales/da'), () => import('i18n-iso-countries/langs/da.json')],
  de: [() => import('@angular/common/locales/de'), () => import('i18n-iso-countries/langs/de.json')],
  es: [() => import('@angular/common/locales/es'), () => import('i18n-iso-countries/langs/es.json')],
  fi: [() => import('@angular/common/locales/fi'), () => import('i18n-iso-countries/langs/fi.json')],
  fr: [() => import('@angular/common/locales/fr'), () => import('i18n-iso-countries/langs/fr.json')],
  it: [() => import('@angular/common/locales/it'), () => import('i18n-iso-countries/langs/it.json')],
  ms: [() => import('@angular/common/locales/ms'), () => import('i18n-iso-countries/langs/ms.json')],
  nl: [() => import('@angular/common/locales/nl'), () => import('i18n-iso-countries/langs/nl.json')],
  nn: [() => import('@angular/common/locales/nn'), () => import('i18n-iso-countries/langs/nn.json')],
  no: [() => import('@angular/common/locales/nb'), () => import('i18n-iso-countries/langs/nb.json')],
  pl: [() => import('@angular/common/locales/pl'), () => import('i18n-iso-countries/langs/pl.json')],
  pt: [() => import('@angular/common/locales/pt'), () => import('i18n-iso-countries/langs/pt.json')],
  ro: [() => import('@angular/common/locales/ro'), () => import('i18n-iso-countries/langs/ro.json')],
  ru: [() => import('@angular/common/locales/ru'), () => import('i18n-iso-countries/langs/ru.json')],
  sv: [() => import('@angular/common/locales/sv'), () => import('i18n-iso-countries/langs/sv.json')],
  th: [() => import('@angular/common/locales/th'), () => import('i18n-iso-countries/langs/th.json')],
  uk: [() => import('@angular/common/locales/uk'), () => import('i18n-iso-countries/langs/uk.json')],
  vi: [() => import('@angular/common/locales/vi'), () => import('i18n-iso-countries/langs/vi.json')],
  zh: [() => import('@angular/common/locales/zh'), () => import('i18n-iso-countries/langs/zh.json')],
};

/**
 * Lives in the module and not in the injector, so it is shared by all that import it.
 */
const countryFiles = new Map<string, CountryFile>();
export const countriesIn = (language: string): CountryFile | undefined => countryFiles.get(language);

/** Fetches what the app does not bring itself. Where that fails, formats and names stay English. */
export async function loadLanguage(code: string): Promise<void> {
  // A code without an entry of its own, such as "se" or "nb", gets a second lookup by what
  // appLanguageOf makes of it.
  const files = languageFiles[code] ?? languageFiles[appLanguageOf(code)];
  if (!files) return;
  // Both imports start together. allSettled does not reject, so one failed import still leaves the
  // other usable.
  const [formats, countries] = await Promise.allSettled([files[0](), files[1]()]);
  // the framework refuses to write a date in a language that it has no formats for
  registerLocaleData(formats.status === 'fulfilled' ? formats.value.default : english, code);
  // Under the requested code, because the lookup uses the current language: names loaded for "se"
  // must be found by "se".
  if (countries.status === 'fulfilled') countryFiles.set(code, countries.value.default);
}
