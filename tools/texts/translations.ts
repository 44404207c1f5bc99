import { readFileSync, readdirSync } from 'node:fs';
import { basename, join } from 'node:path';

export type Texts = Readonly<Record<string, string>>;

const FOLDER = 'public/assets/i18n';

export const languagesWithFile = (): string[] => readdirSync(FOLDER).map((file) => basename(file, '.json'));

export const textsOf = (language: string): Texts =>
  JSON.parse(readFileSync(join(FOLDER, `${language}.json`), 'utf8'));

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
