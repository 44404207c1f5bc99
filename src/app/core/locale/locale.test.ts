/*
 * Tests how the app picks its language and what follows from it: the phone's language, the stored
 * choice at start-up, country names and translated texts. Phone, window and storage are plain
 * objects, while the language files are really imported.
 */
import { ApplicationInitStatus } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import {
  TranslateLoader,
  TranslateService,
  provideTranslateLoader,
  provideTranslateService,
} from '@ngx-translate/core';
import { firstValueFrom, of } from 'rxjs';
import { PHONE } from '../phone';
import { StorageService } from '../storage/storage.service';
import { WindowRef } from '../window-ref';
import { CountryProvider } from './country-provider';
import { loadLanguage } from './language-files';
import { LanguageService } from './language.service';
import { LocaleService } from './locale.service';
import { provideLocale } from './provide-locale';

// "pt-BR" is cut at the hyphen to "pt". "ja" is not supported, so the locale becomes "en" and "ja"
// is kept as the unsupported one.
it.each([
  ['pt-BR', 'pt', undefined],
  ['ja-JP', 'en', 'ja'],
  ['nb', 'nb', undefined],
  ['', 'en', undefined],
])('takes the phone language %j as %s', async (language, locale, unsupported) => {
  TestBed.configureTestingModule({
    providers: [
      { provide: PHONE, useValue: { isNative: false } },
      { provide: WindowRef, useValue: { NativeWindow: { navigator: { language } } } },
    ],
  });
  const service = TestBed.inject(LocaleService);
  expect(await firstValueFrom(service.registerDeviceLocale())).toBe(locale);
  expect([service.getLocale(), service.isLocaleUnsupported()]).toEqual([locale, unsupported]);
});

// Without a stored code, or with the unsupported "xx", the phone's "fr-FR" decides and gives "fr".
it.each([
  ['de', 'de'],
  [null, 'fr'],
  ['xx', 'fr'],
])('starts with %j stored on a French phone in %s', async (stored, locale) => {
  TestBed.configureTestingModule({
    providers: [
      provideLocale(),
      { provide: StorageService, useValue: { getText: () => of(stored) } },
      { provide: PHONE, useValue: { isNative: false } },
      { provide: WindowRef, useValue: { NativeWindow: { navigator: { language: 'fr-FR' } } } },
    ],
  });
  // The initializer is asynchronous; before this promise settles, the locale may still be the
  // default.
  await TestBed.inject(ApplicationInitStatus).donePromise;
  expect(TestBed.inject(LocaleService).getLocale()).toBe(locale);
});

describe('in another language', () => {
  // The other language has only "yes", so the remaining keys must come from the English fallback.
  class Files extends TranslateLoader {
    getTranslation = (language: string) =>
      of(language === 'en' ? { 'country.an': 'Netherlands Antilles', yes: 'Yes', no: 'No' } : { yes: 'Ja' });
  }
  beforeEach(async () => {
    const loader = provideTranslateLoader(Files);
    TestBed.configureTestingModule({ providers: [provideTranslateService({ fallbackLang: 'en', loader })] });
    // "se" is a second code for Swedish. Without this load the country names below would be
    // English.
    await loadLanguage('se');
    await firstValueFrom(TestBed.inject(TranslateService).use('se'));
  });

  it('names countries officially, and by the app’s own words those that are none', async () => {
    const countries = TestBed.inject(CountryProvider);
    // A function, so that the same codes are looked up again after the switch to English.
    const names = () => ['de', 'CN', 'an', 'xx'].map((code) => countries.getCountryName(code));
    expect(names()).toEqual(['Tyskland', 'Kina', 'Netherlands Antilles', undefined]);
    await firstValueFrom(TestBed.inject(TranslateService).use('en'));
    // Nothing was loaded for "en", so these come from the names bundled with CountryProvider.
    expect(names()).toEqual(['Germany', "People's Republic of China", 'Netherlands Antilles', undefined]);
    expect(countries.getCountryNames()['CN']).toBe("People's Republic of China");
  });

  it('tells the language’s own texts from those that English lends', () => {
    const languages = TestBed.inject(LanguageService);
    expect(TestBed.inject(TranslateService).instant(['yes', 'no'])).toEqual({ yes: 'Ja', no: 'No' });
    // instant lends the English "No", but hasTranslation looks into one language only and finds
    // nothing.
    expect([languages.hasTranslation('yes'), languages.hasTranslation('no')]).toEqual(['Ja', undefined]);
    expect(languages.hasTranslation('no', 'en')).toBe('No');
  });
});
