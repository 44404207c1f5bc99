// @vitest-environment jsdom
import { defaultSettings } from '../../model/settings/default-settings';
import type { ChartView } from '../handle/view';
import { EntryPoint } from './entry-point';
import type { LoaderObject } from './loader-object';

type Answer = Parameters<LoaderObject['loadFile']>[1];

/**
 * Stands in for the loader. `loadFile` may call `answer` before it returns, so getting ready can
 * happen inside `onModuleLoad`.
 */
function start(loadFile: (answer: Answer) => void) {
  const order: string[] = [];
  const failed = vi.fn<(askAgain: () => void) => void>();
  const loader: LoaderObject = {
    window: globalThis,
    document,
    loadFile: (_name, answer) => loadFile(answer),
    // Records the type at the moment of the call, which proves that the function is set before
    // `apiReady`.
    apiReady: () => order.push(`api ${typeof loader.apiCreateChart}`),
    ready: () => order.push('ready'),
    failed,
  };
  new EntryPoint(loader, () => ({}) as ChartView).onModuleLoad();
  return { loader, order, failed };
}

it('is ready at once when the settings are', () => {
  const { loader, order } = start((answer) => answer(200, JSON.stringify(defaultSettings)));
  expect(order).toEqual(['api function', 'ready']);
  expect(loader.apiCreateChart?.(document.body)?.getIndicatorSettingsDefault('sma12').w1).toBe('sma');
});

it.each([
  [404, ''],
  [-1, ''],
  [200, '<!doctype html>'],
])("doesn't get ready when the settings are answered with %i %s, and can ask again", (code, text) => {
  const answers = [text, JSON.stringify(defaultSettings)];
  const { loader, order, failed } = start((answer) => {
    // Read before `shift` shortens the list: two texts are left only at the first request, so the
    // second gets code 200.
    const isFirst = answers.length === 2;
    answer(isFirst ? code : 200, answers.shift()!);
  });
  expect([order, loader.apiCreateChart]).toEqual([[], undefined]);
  // Calls the function that `failed` was given, as the loader does at the next `createChart`.
  failed.mock.lastCall![0]();
  expect(order).toEqual(['api function', 'ready']);
});

it('gives each device one id', () => {
  localStorage.clear();
  // The settings are never answered here, so the id doesn't depend on them.
  start(() => undefined);
  const id = globalThis.GoogleAnalyticsClientID;
  // Thirteen digits of the time and one to eight of the random number make 14 to 21.
  expect(id).toMatch(/^\d{14,21}$/);
  start(() => undefined);
  expect([globalThis.GoogleAnalyticsClientID, localStorage.getItem('GoogleAnalyticsClientID')]).toEqual([
    id,
    id,
  ]);
});
