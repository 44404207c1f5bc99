/*
 * Holds the text files of the app's languages against the English one, and the app's source
 * against the English keys. The first tests run the comparison on the real files, then on small
 * made-up pairs that pin down its rules. The last group searches the source for quoted keys and
 * checks both ways: what is named must exist, and what exists must be named. Paths are relative,
 * so the tests must run from the root of the project.
 */
import { globSync, readFileSync } from 'node:fs';
import { appLanguages } from '@core/locale/app-languages';
import { indicators } from '../../chart/model/settings/defaults/indicators';
import { differences, textsOf, untranslated } from './translations';

const english = textsOf('en');

it.each([...appLanguages.keys()])('%s has a file with the keys and codes of English', (language) => {
  expect(differences(english, textsOf(language))).toEqual([]);
});

it.each<[string | undefined, string | undefined, boolean]>([
  ['%b%{{0}}%eob% of {{1}}, 20% off', '{{1}}: %b%{{0}}%eob%, 20 % weniger', true],
  ['%link%/home%sep%Home%eolink%', '%link%/home%sep%Start%eolink%', true],
  ['', '', true],
  ['Yes', undefined, false],
  [undefined, 'Ja', false],
  ['Yes', ' ', false],
  ['{{count}} left', 'Noch {{Anzahl}}', false],
  ['{{count}} left', 'Noch {{count}}}', false],
  ['%b%Risk%eob%', '%b%Risiko', false],
  ['%b%Risk%eob%', '%eob%Risiko%b%', false],
  ['%link%/home%sep%Home%eolink%', '%link%/start%sep%Start%eolink%', false],
  ['The [page]', 'Die Seite', false],
  ['<a href="{{0}}">Terms</a>', '<a href=„{{0}}“>AGB</a>', false],
  ['Yes', '\u200fنعم', false],
])('%j translated as %j fits: %s', (original, text, fits) => {
  // An undefined text leaves the key out altogether, which differs from an empty text: '' fits '',
  // but a missing key never fits.
  const file = (key: string | undefined) => (key === undefined ? {} : { key });
  expect(differences(file(original), file(text))).toHaveLength(fits ? 0 : 1);
});

it('an untranslated text has four words of its own, and names no indicator', () => {
  const english = {
    'a.sentence': 'Check it and try again',
    'a.pattern': '{{0}} {{1}}, order {{2}} at {{3}}',
    'chart.settings.indicators.list.vroc': 'Volume Rate of Change',
  };
  // Without its codes the pattern keeps only "order" and "at", two words of the four needed. The
  // indicator's name has four, and is left out for its key alone.
  expect(untranslated(english, english)).toEqual(['a.sentence']);
  expect(untranslated(english, { ...english, 'a.sentence': 'Bitte noch einmal versuchen' })).toEqual([]);
});

// Many keys are put together at run time, so of those only the beginning can be compared.
describe('the keys that the app names', () => {
  const keys = Object.keys(english);
  const families = new Set(keys.map((key) => key.split('.')[0]));
  // The match ends at the first character no key has, so `a.b.${c}` yields "a.b.", a beginning to
  // compare.
  const keyLike = new RegExp(`(?<=['\`]|[\\s\\w]=")(?:${[...families].join('|')})\\.[\\w./-]*`, 'g');
  const named = globSync('src/app/**/*.{ts,html}')
    .filter((file) => !file.endsWith('.test.ts'))
    .flatMap((file) => readFileSync(file, 'utf8').match(keyLike) ?? [])
    .filter((name) => !/^chart\.js|\.example$/.test(name));

  it('have an English text', () => {
    expect(named.filter((name) => !keys.some((key) => key.startsWith(name)))).toEqual([]);
  });

  it('have one for each indicator, its tabs and its settings', () => {
    const needed = new Set<string>();
    // stringify visits every entry of the engine's settings
    JSON.stringify(indicators, (key, value) => {
      // The value must be returned unchanged, or stringify would not descend into it.
      if (key === 'x1' || key === 'p') needed.add(`chart.settings.indicators.list.${value}`);
      if (key === 'x') needed.add(`chart.settings.common.${value}`);
      return value;
    });
    // Without this, an empty set would pass the next check unnoticed.
    expect(needed).toContain('chart.settings.indicators.list.rsi');
    expect([...needed].filter((key) => !(key in english))).toEqual([]);
  });

  it('leave no English text unused', () => {
    // a key without a dot is a code that a server sends
    const unused = keys.filter((key) => key.includes('.') && !named.some((name) => key.startsWith(name)));
    expect(unused).toEqual([]);
  });
});
