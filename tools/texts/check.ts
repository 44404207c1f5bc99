import { differences, languagesWithFile, textsOf, untranslated, writeTexts } from './translations';

// For whoever writes or translates texts.
//   npm run texts                 what each language lacks
//   npm run texts -- de fi        the same for some
//   npm run texts -- add utils.later "Later" de="Später" fi="Myöhemmin"
//                                 a new text, in English wherever no translation is given

const [first, ...rest] = process.argv.slice(2);
if (first === 'add') add(...rest);
else check([first, ...rest].filter((language) => language !== undefined));

function add(key?: string, text?: string, ...translations: string[]): void {
  if (!key || !text) throw new Error('npm run texts -- add KEY "English text" [LANGUAGE="its text"]...');
  const given = new Map(translations.map((one) => one.split(/=(.*)/s) as [string, string]));
  const languages = languagesWithFile();
  const unknown = [...given.keys()].filter((language) => !languages.includes(language));
  if (unknown.length) throw new Error(`There is no language ${unknown.join(', ')}`);
  for (const language of languages)
    writeTexts(language, { ...textsOf(language), [key]: given.get(language) ?? text });
  check(languages);
}

function check(named: readonly string[]): void {
  const english = textsOf('en');
  for (const language of named.length ? named : languagesWithFile()) {
    const texts = textsOf(language);
    const leftInEnglish = language === 'en' ? [] : untranslated(english, texts);
    const lines = [...differences(english, texts), ...leftInEnglish.map((key) => `${key}: is still English`)];
    for (const line of lines) {
      console.error(`${language} ${line}`);
      process.exitCode = 1;
    }
  }
}
