import { readFileSync, readdirSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';

export type Texts = Readonly<Record<string, string>>;

const FOLDER = 'public/assets/i18n';

const fileOf = (language: string) => join(FOLDER, `${language}.json`);

export const languagesWithFile = (): string[] => readdirSync(FOLDER).map((file) => basename(file, '.json'));

export const textsOf = (language: string): Texts => JSON.parse(readFileSync(fileOf(language), 'utf8'));

/** The files are in the order of their keys. */
export function writeTexts(language: string, texts: Texts): void {
  const sorted = Object.fromEntries(Object.entries(texts).sort(([one], [other]) => (one < other ? -1 : 1)));
  writeFileSync(fileOf(language), `${JSON.stringify(sorted, null, 2)}\n`);
}

/** Parameters, a link's address, markup codes, tags, link brackets, and direction marks, which the app sets. */
const CODES = /\{\{.*?\}\}|%link%.*?%sep%|%[a-z]+%|<.*?>|[[\]{}]|\p{Bidi_Control}/gu;

/** A sentence may have its codes in any order, as long as none ends before it begins. */
function codesOf(text: string): string {
  const codes = [...(text.match(CODES) ?? [])];
  const openingOf = (code: string) => (code === ']' ? '[' : code.replace(/^%eo(?!link)/, '%'));
  const early = codes.filter((code, place) => codes.indexOf(openingOf(code)) > place);
  return [...codes.sort(), ...early.map((code) => `(${code} comes too early)`)].join(' ') || 'no codes';
}

/** What keeps a translation from standing in for the English, a line for each key. */
export function differences(english: Texts, translation: Texts): string[] {
  return Object.keys({ ...english, ...translation }).flatMap((key) => {
    const [original, text] = [english[key], translation[key]];
    if (original === undefined) return `${key}: is not in English`;
    if (text === undefined) return `${key}: is missing`;
    if (original && !text.trim()) return `${key}: is empty`;
    const [wanted, found] = [codesOf(original), codesOf(text)];
    return wanted === found ? [] : `${key}: has ${found} in place of ${wanted}`;
  });
}

/** The charts of most languages know them by their English names. */
const INDICATORS = 'chart.settings.indicators.list.';

/** The keys of the texts that nobody has translated. One of few words may well be the same in both languages. */
export function untranslated(english: Texts, translation: Texts): string[] {
  const isLong = (text: string) => (text.replace(CODES, '').match(/\p{L}{2,}/gu) ?? []).length >= 4;
  return Object.keys(english).filter(
    (key) => !key.startsWith(INDICATORS) && english[key] === translation[key] && isLong(english[key]!),
  );
}
