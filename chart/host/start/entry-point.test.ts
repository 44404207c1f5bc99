// @vitest-environment jsdom
import { defaultSettings } from '../../model/settings/default-settings';
import type { ChartView } from '../handle/view';
import { EntryPoint } from './entry-point';
import type { LoaderObject } from './loader-object';

type Answer = Parameters<LoaderObject['loadFile']>[1];

function start(loadFile: (answer: Answer) => void) {
  const order: string[] = [];
  const loader: LoaderObject = {
    window: globalThis,
    document,
    loadFile: (_name, answer) => loadFile(answer),
    apiReady: () => order.push(`api ${typeof loader.apiCreateChart}`),
    ready: () => order.push('ready'),
  };
  new EntryPoint(loader, () => ({}) as ChartView).onModuleLoad();
  return { loader, order };
}

it('is ready at once when the settings are', () => {
  const { loader, order } = start((answer) => answer(200, JSON.stringify(defaultSettings)));
  expect(order).toEqual(['api function', 'ready']);
  expect(loader.apiCreateChart?.(document.body)?.getIndicatorSettingsDefault('sma12').w1).toBe('sma');
});

it.each([404, -1, 500])("doesn't get ready when the settings are answered with %i", (code) => {
  const { loader, order } = start((answer) => answer(code, ''));
  expect([order, loader.apiCreateChart]).toEqual([[], undefined]);
});

it('gives each device one id', () => {
  localStorage.clear();
  start(() => undefined);
  const id = globalThis.GoogleAnalyticsClientID;
  expect(id).toMatch(/^\d{14,21}$/);
  start(() => undefined);
  expect([globalThis.GoogleAnalyticsClientID, localStorage.getItem('GoogleAnalyticsClientID')]).toEqual([
    id,
    id,
  ]);
});
