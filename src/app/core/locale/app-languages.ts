export interface AppLanguage {
  readonly localeId: string;
  readonly flagId: string;
  /** In the language itself. */
  readonly name: string;
}

const languages = [
  ['ms', 'my', 'Bahasa Melayu'],
  ['cs', 'cz', 'Čeština'],
  ['da', 'dk', 'Dansk'],
  ['de', 'de', 'Deutsch'],
  ['en', 'gb', 'English'],
  ['es', 'es', 'Español'],
  ['fr', 'fr', 'Français'],
  ['it', 'it', 'Italiano'],
  ['nl', 'nl', 'Nederlands'],
  ['no', 'no', 'Norsk'],
  ['pl', 'pl', 'Polski'],
  ['pt', 'pt', 'Português'],
  ['ro', 'ro', 'Română'],
  ['ru', 'ru', 'Русский'],
  ['fi', 'fi', 'Suomi'],
  ['sv', 'se', 'Svenska'],
  ['uk', 'ua', 'Українська'],
  ['ar', 'sa', 'العربية'],
  ['zh', 'cn', '中国的'],
  ['th', 'th', 'ไทย'],
  ['vi', 'vn', 'Tiếng Việt'],
] as const;

/** What the language picker offers, in its order. */
export const appLanguages: ReadonlyMap<string, AppLanguage> = new Map(
  languages.map(([localeId, flagId, name]) => [localeId, { localeId, flagId, name }]),
);

const otherCodes: Readonly<Record<string, string>> = { cn: 'zh', nb: 'no', nn: 'no', se: 'sv', vn: 'vi' };

/** Which of them a phone's language code means: a Norwegian phone says "nb". */
export const appLanguageOf = (code: string): string => otherCodes[code] ?? code;
