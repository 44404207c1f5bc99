import { readdirSync } from 'node:fs';
import angular from 'angular-eslint';
import tseslint from 'typescript-eslint';

/** Forbids imports by pattern, also those that are loaded later. */
const forbid = (patterns) => ({
  'no-restricted-imports': ['error', { patterns }],
  'no-restricted-syntax': [
    'error',
    ...patterns.map(({ regex, message }) => ({
      selector: `ImportExpression[source.value=/${regex.replaceAll('/', '\\/')}/]`,
      message,
    })),
  ],
});

const otherPrograms = {
  regex: '^(\\.\\./){2,}(chart|broker|e2e|bench)/',
  message: 'A program of its own: share its types only.',
};

// What a floor may not import: everything above it. The root (src/app/*.ts) ties all of them together.
const floors = ['core', 'sdk', 'store', 'ui', 'shell', 'features'];
const downwardsOnly = floors.slice(0, -1).map((floor, height) => ({
  files: [`src/app/${floor}/**/*.ts`],
  rules: forbid([
    {
      regex: `^(@|.*\\.\\./)(${floors.slice(height + 1).join('|')})/`,
      message: `${floor} may import only from the floors below it.`,
    },
    otherPrograms,
  ]),
}));

// A feature knows another only by its index.ts. The accounts' header has one of its own, for the first load.
const features = readdirSync(new URL('src/app/features', import.meta.url));
const byTheDoorOnly = [0, 1, 2, 3].map((depth) => {
  const message = 'Take of another feature only what its index.ts offers.';
  return {
    files: [`src/app/features/*/${'*/'.repeat(depth)}*.ts`],
    rules: forbid([
      { regex: `^@features/(?!(${features.join('|')}|accounts/header)$)`, message },
      { regex: `^(\\.\\./){${depth + 1}}(?!.*public/)`, message },
    ]),
  };
});

// The chart engine has floors of its own. A test may build a whole chart around what it looks at.
const engineFloors = ['ground', 'model', 'plot', 'view', 'host'];
const engineTests = ['**/*.test.ts', '**/test-*.ts'];
const engineDownwardsOnly = engineFloors.map((floor, height) => {
  const message = `${floor} may import only from the floors below it and from api.ts.`;
  const allowed = [...engineFloors.slice(0, height + 1), 'api'];
  const above = [...engineFloors, 'build', 'src', 'broker'].filter((name) => !allowed.includes(name));
  // "page" is the folder beside the floors; the page's globals are ground/page
  const forbidden = `^(\\.\\./)+((${above.join('|')})(/|$)|page/)`;
  const offThePage = {
    model: { regex: '/ground/(page|draw/(drawing-canvas|paint))$', message: 'model has numbers only.' },
    plot: { regex: '/ground/page$', message: 'plot has only the canvas that it is given.' },
  }[floor];
  const pageGlobals = ['window', 'document', 'Image', 'requestAnimationFrame', 'setTimeout', 'setInterval'];
  return {
    files: [`chart/${floor}/**/*.ts`],
    ignores: engineTests,
    rules: {
      ...forbid([{ regex: forbidden, message }, offThePage ?? []].flat()),
      'no-restricted-globals': ['error', ...(offThePage ? pageGlobals : [])],
    },
  };
});

export default tseslint.config(
  { ignores: ['dist/', '.angular/', 'node_modules/', 'public/', 'android/', 'ios/'] },
  {
    files: ['**/*.ts'],
    extends: [tseslint.configs.strict, tseslint.configs.stylistic],
    rules: {
      '@typescript-eslint/no-non-null-assertion': 'off',
      '@typescript-eslint/no-extraneous-class': 'off',
      '@typescript-eslint/no-dynamic-delete': 'off',
      '@typescript-eslint/no-empty-function': 'off',
      '@typescript-eslint/consistent-type-imports': 'error',
      '@typescript-eslint/consistent-type-definitions': 'off',
      '@typescript-eslint/no-unused-vars': ['error', { argsIgnorePattern: '^_', varsIgnorePattern: '^_' }],
    },
  },
  {
    files: ['src/**/*.ts'],
    extends: [angular.configs.tsRecommended],
    processor: angular.processInlineTemplates,
    rules: {
      // an injected class must stay a value import
      '@typescript-eslint/consistent-type-imports': 'off',
      '@typescript-eslint/no-restricted-imports': [
        'error',
        {
          name: '@ionic/angular',
          allowTypeImports: true,
          message:
            'Import each piece from its own file ("@ionic/angular/ion-button"), or the first load carries them all.',
        },
        { name: '@ionic/angular/ion-icon', message: 'Take "@ui/elements/ion-icon".' },
      ],
      '@angular-eslint/component-selector': ['error', { type: 'element', prefix: 'kx', style: 'kebab-case' }],
      '@angular-eslint/directive-selector': [
        'error',
        { type: 'attribute', prefix: 'kx', style: 'camelCase' },
      ],
      '@angular-eslint/prefer-on-push-component-change-detection': 'error',
    },
  },
  {
    files: ['src/**/*.html'],
    extends: [angular.configs.templateRecommended, angular.configs.templateAccessibility],
  },
  ...downwardsOnly,
  ...byTheDoorOnly,
  ...engineDownwardsOnly,
);
