import { differences, languagesWithFile, textsOf } from './translations';

// For whoever translates: `npm run texts -- de fi`, or all languages without a name.

const named = process.argv.slice(2);
const english = textsOf('en');
for (const language of named.length ? named : languagesWithFile()) {
  for (const difference of differences(english, textsOf(language))) {
    console.error(`${language} ${difference}`);
    process.exitCode = 1;
  }
}
