/** The codes that the app takes over from the phone. Chinese, Swedish and Vietnamese have a second one. */
export enum SupportedLocale {
  Ar = 'ar',
  Zh = 'zh',
  Cn = 'cn',
  Cs = 'cs',
  Da = 'da',
  De = 'de',
  En = 'en',
  Es = 'es',
  Fi = 'fi',
  Fr = 'fr',
  It = 'it',
  Ms = 'ms',
  Nb = 'nb',
  Nl = 'nl',
  No = 'no',
  Nn = 'nn',
  Pl = 'pl',
  Pt = 'pt',
  Ro = 'ro',
  Ru = 'ru',
  Se = 'se',
  Sv = 'sv',
  Th = 'th',
  Uk = 'uk',
  Vi = 'vi',
  Vn = 'vn',
}

export const isSupported = (code: string): code is SupportedLocale =>
  Object.values<string>(SupportedLocale).includes(code);
