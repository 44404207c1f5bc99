import { Injectable, InjectionToken, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import english from 'i18n-iso-countries/langs/en.json';
import { countryCallingCodes, countryFlags, marketFilterCountries } from './countries';
import { type CountryFile, countriesIn } from './language-files';

/** Countries that are none any more, or never were one. */
const ownNames = ['an', 'hl'];

/** Names, calling codes and flags. Countries go by their ISO 3166-1 alpha-2 code. */
@Injectable({ providedIn: 'root' })
export class CountryProvider {
  private readonly translations = inject(TranslateService);

  /** The countries of the market filters, by the name that the server writes in instruments. */
  readonly getSystemCountries = () => marketFilterCountries;
  /** By upper-case code, without a plus sign. */
  readonly getCountryPhoneCodes = () => countryCallingCodes;
  /** The flags that are not named by the country's code, by calling code, "-" and country code. */
  readonly getCountryFlagMapping = () => countryFlags;

  getCountryPhoneCode(code: string): string | undefined {
    return countryCallingCodes[code.toUpperCase()];
  }

  /** The official names in the current language, by upper-case code. */
  getCountryNames(): Readonly<Record<string, string>> {
    const codes = Object.keys(this.countries);
    return Object.fromEntries(codes.map((code) => [code, this.officialName(code) ?? code]));
  }

  getCountryName(code: string): string | undefined {
    if (ownNames.includes(code)) return this.translations.instant(`country.${code}`);
    return this.officialName(code.toUpperCase());
  }

  private officialName(code: string): string | undefined {
    return [this.countries[code]].flat()[0];
  }

  private get countries(): CountryFile['countries'] {
    return (countriesIn(this.translations.getCurrentLang() ?? '') ?? english).countries;
  }
}

/** Not among the other tokens: they are part of the first load, and the countries' names are not. */
export const COUNTRIES = new InjectionToken<CountryProvider>('country_token', {
  factory: () => inject(CountryProvider),
});
