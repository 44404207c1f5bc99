import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';

/** A change to a file of the template. Made a second time it changes nothing; it throws when its place is gone. */
export type Edit = (text: string) => string;

/** By path: the edits of a template's file, or the whole of a file of our own. */
export type Settings = Record<string, Edit[] | string | Buffer>;

export function applySettings(project: string, settings: Settings): void {
  for (const [path, setting] of Object.entries(settings)) {
    const file = join(project, path);
    const content = Buffer.from(Array.isArray(setting) ? edited(file, setting) : setting);
    if (existsSync(file) && content.equals(readFileSync(file))) continue;
    mkdirSync(dirname(file), { recursive: true });
    writeFileSync(file, content);
  }
}

function edited(file: string, edits: Edit[]): string {
  try {
    return edits.reduce((text, edit) => edit(text), readFileSync(file, 'utf8'));
  } catch (cause) {
    throw new Error(`${file} is not as our settings expect it`, { cause });
  }
}

/** Puts a text in the place of every match. The pattern has to match that text too. */
export const set =
  (pattern: RegExp, value: string): Edit =>
  (text) => {
    if (!pattern.test(text)) throw new Error(`There is no ${pattern}`);
    return text.replace(new RegExp(pattern, 'g'), () => value);
  };

/** Adds lines above every line that matches, unless they are there. For lines that never change. */
export const above =
  (place: RegExp, lines: string): Edit =>
  (text) => {
    const line = new RegExp(`^(?=[ \\t]*${place.source})`, 'gm');
    if (!line.test(text)) throw new Error(`There is no ${place}`);
    return text.includes(lines) ? text : text.replace(line, () => `${lines}\n`);
  };

/** The same in an XML file, between two comments, so that the lines of an earlier run give way to new ones. */
export const section =
  (name: string, place: RegExp, lines: string): Edit =>
  (text) => {
    const [start, end] = [`<!-- ${name} -->`, `<!-- end of ${name} -->`];
    const whole = `${start}\n${lines}\n${end}`;
    return (text.includes(start) ? set(new RegExp(`${start}[^]*${end}`), whole) : above(place, whole))(text);
  };

/** Gives a key of a property list its text. */
export const property =
  (key: string, value: string): Edit =>
  (text) => {
    const entry = `<key>${key}</key>\n\t<string>${value}</string>`;
    const present = new RegExp(`<key>${key}</key>\\s*<string>[^<]*</string>`);
    return (present.test(text) ? set(present, entry) : above(/<\/dict>\s*<\/plist>/, `\t${entry}`))(text);
  };
