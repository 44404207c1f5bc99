/*
 * Turns the server's registration reply into what the form shows, and the form's values back into
 * a request. flawOf judges a reply before a form is built, detailsOf converts it, and preselected
 * and countryToShow pick the starting values. requestOf makes the body to send. The functions keep
 * no state, so the same input gives an equal result.
 */
import {
  JurisdictionUnavailableError,
  UnexpectedError,
  UnsupportedCountryError,
  UserFacingError,
} from '@core/errors/user-facing-error';
import { authErrorTexts, unsupportedTexts } from '@core/forms/auth-error-texts';
import { CountryProvider } from '@core/locale/country-provider';
import type { Jurisdiction, LkRegistrationForm, LkRichText } from '@sdk/users/registration';

export interface CountryRecord {
  /** The calling code, "-" and the country. */
  readonly key: string;
  readonly country: string;
  readonly code: string;
  readonly countryPhoneText: string;
  readonly phoneText: string;
  readonly icon: string;
}

export interface RegistrationDetails {
  readonly countryRecords: readonly CountryRecord[];
  readonly defaultCountry: CountryRecord;
  readonly countrySelection: boolean;
  readonly jurisdictions: readonly Jurisdiction[];
  readonly messages: readonly LkRichText[];
}

export interface RegistrationData {
  readonly jurisdiction: string;
  readonly email: string;
  readonly fname: string;
  readonly lname: string;
  /** Absent where the client types the whole international number. */
  readonly country: Pick<CountryRecord, 'country' | 'code'> | undefined;
  readonly phone: string;
  readonly flags: Readonly<Record<string, boolean>>;
  readonly agent_id: string;
}

type Offer = Pick<Jurisdiction, 'alias' | 'selected' | 'show'>;
type Countries = Pick<CountryProvider, 'getCountryName' | 'getCountryPhoneCode' | 'getCountryFlagMapping'>;

export const unexpectedError = () =>
  new UnexpectedError(authErrorTexts.unexpectedErrorMain, authErrorTexts.unexpectedErrorSecondary);

/** Why no form can be built from the server's reply: a line for the log, and what the client is told. */
export function flawOf(
  country: string | null,
  offers: readonly Offer[],
): [string, UserFacingError] | undefined {
  // The order decides which reason wins: a reply with neither country nor offers is reported as a
  // missing country.
  if (!country) return ['user country is undefined', unexpectedError()];
  if (!offers.length) return ['jurisdiction list is empty', new UnsupportedCountryError(...unsupportedTexts)];
  if (offers.some(({ alias }) => alias === 'cy' || alias === 'eu')) {
    return ['jurisdiction unavailable', new JurisdictionUnavailableError(...unsupportedTexts)];
  }
  // Null counts as false here. An empty list would pass every() too, but it has been dealt with
  // above.
  if (offers.every(({ selected, show }) => !selected && !show)) {
    return ['jurisdiction list is corrupted. all flags are false', unexpectedError()];
  }
  return undefined;
}

export function detailsOf(reply: LkRegistrationForm, countries: Countries): RegistrationDetails {
  const recordOf = (country: string, code = ''): CountryRecord => {
    const key = `${code}-${country}`;
    const name = countries.getCountryName(country) ?? country.toUpperCase();
    const icon = countries.getCountryFlagMapping()[key] ?? country;
    return { key, country, code, icon, countryPhoneText: `${name} +${code}`, phoneText: `+${code}` };
  };
  // Splitting an empty string would give one empty entry, hence the check.
  const split = (list: string | null) => (list ? list.split(';') : []);
  // Pairs with twoLettersArray by position: "de;at" and "49;43" give the keys 49-de and 43-at. A
  // country past the end of the codes gets an empty code.
  const codes = split(reply.phoneCodesArray);
  const own = reply.country ?? '';
  return {
    countryRecords: split(reply.twoLettersArray).map((country, i) => recordOf(country, codes[i])),
    defaultCountry: recordOf(own, countries.getCountryPhoneCode(own)),
    countrySelection: !!reply.showCountrySelection,
    jurisdictions: [...(reply.jurisdictions ?? [])],
    messages: [...(reply.agreements ?? [])],
  };
}

export function preselected(offers: readonly Offer[]): string {
  // A single shown offer is taken whether it is selected or not. Among several the selected flag
  // decides, and with none selected the alias is empty. If no offer is shown, the first of the
  // list is taken.
  const shown = offers.filter(({ show }) => show);
  return (shown.length > 1 ? offers.find(({ selected }) => selected) : (shown[0] ?? offers[0]))?.alias ?? '';
}

/** The country that the client has picked stays while the list has it. */
export function countryToShow(
  details: RegistrationDetails,
  picked: string | undefined,
): CountryRecord | undefined {
  const { countrySelection, countryRecords, defaultCountry } = details;
  if (!countrySelection) return undefined;
  // An earlier pick is looked up by its whole key, the client's own country by its letters alone.
  // If neither is in the list the first entry is taken, and an empty list gives undefined.
  const isOwn = ({ country }: CountryRecord) => country === defaultCountry.country;
  return (
    countryRecords.find(({ key }) => key === picked) ??
    (countryRecords.some(isOwn) ? defaultCountry : countryRecords[0])
  );
}

/**
 * With a country, 123 goes out as typed and the calling code travels in a field of its own.
 * Without one, 123 becomes +123, while +123 stays as it is. Consents that are switched off are
 * left out of agreements, not sent as false.
 */
export const requestOf = ({
  jurisdiction,
  email,
  fname,
  lname,
  country,
  phone,
  flags,
  agent_id,
}: RegistrationData) => ({
  jurisdiction,
  email,
  firstName: fname,
  lastName: lname,
  phone: country || phone.startsWith('+') ? phone : `+${phone}`,
  showCountrySelection: !!country,
  ...(country && { countryCode: country.country, phoneCode: country.code }),
  agreements: Object.keys(flags).filter((alias) => flags[alias]),
  ...(agent_id && { affiliateCode: agent_id }),
});

/** An entry of a remote setting, whatever shape the setting has. */
export const entryOf = (setting: unknown, key: string): unknown =>
  typeof setting === 'object' && setting !== null ? Reflect.get(setting, key) : undefined;

export function welcomeTexts(setting: unknown, jurisdiction = 'default') {
  // Entries aren't merged: if the one for la has a text but no company, the company falls to its
  // translation key and not to the default entry.
  const entry = entryOf(setting, jurisdiction) ?? entryOf(setting, 'default');
  const keyOf = (name: string) => String(entryOf(entry, name) ?? `components.register.welcome.${name}`);
  return { text: keyOf('text'), company: keyOf('company') };
}
