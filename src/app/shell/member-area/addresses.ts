import { EuropeanCountry } from '@core/locale/countries';
import type { StaticUrls } from '@core/static-urls';

const sources: Readonly<Record<string, string>> = { android: 'ovx_android', ios: 'ovx_ios' };
const european: readonly string[] = Object.values(EuropeanCountry);

/** `link` logs the client in to the member area, and has a query already. */
export const redirectAddress = (link: string, path: string) =>
  `${link}&redirect_url=${encodeURIComponent(path)}`;

/** Tells the member area that a deposit began in the app, and whose it is. */
export const marketingQuery = (platform: string, login: string) =>
  `&utm_source=${sources[platform] ?? 'ovx_pwa'}&utm_medium=app_webview` +
  `&utm_campaign=uid${login.replace('trvx-', '')}`;

export const reminderOfCountry = ({ remindMeURL }: StaticUrls, country: string | null) =>
  european.includes(country ?? '') ? remindMeURL.EUEEA : remindMeURL.DEFAULT;

export const reminderOfHost = ({ remindMeJurisdiction }: StaticUrls, host: string) =>
  remindMeJurisdiction[host] ?? remindMeJurisdiction.DEFAULT;

/** The pieces of a text before, in and after its brackets. */
export const splitAtBrackets = (text: string) => text.split(/[[\]]/).filter(Boolean);
