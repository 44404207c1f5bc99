/*
 * Sets up a complete chart for a test, with everything outside it replaced: frames are queued
 * instead of run, the canvas has no context, the host's storage is a map in memory, and logged
 * errors collect in a shared list. The chart that comes back has its data, is scrolled to the last
 * bars and has run its first frames. It must be made inside a running test, which also destroys it
 * at the end.
 */
import { fillStore } from '../model/data/bars';
import { HLOCDataSource } from '../model/data/price-store';
import { ChartEnvironment, MapPropertyStorage } from '../model/environment';
import { defaultSettings } from '../model/settings/default-settings';
import type { SettingObject } from '../model/settings/node';
import { PropertiesStore } from '../model/settings/properties-store';
import { scriptsAtHand } from '../page/scripts-at-hand';
import { FinanceChart } from './finance-chart';

export const MINUTE = 60;
export const errors: string[] = [];
const logger = {
  debug: () => undefined,
  trace: () => undefined,
  info: () => undefined,
  error: (text: string) => void errors.push(text),
  exception: () => undefined,
};

class TestEnvironment extends ChartEnvironment {
  readonly storage = new MapPropertyStorage();
  override getLogger = () => logger;
  override getPropertyStorage = () => this.storage;
}

export function bars(count: number, first = 100) {
  const time = Array.from({ length: count }, (_, i) => (first + i) * MINUTE);
  // Prices climb from 10 to 16 and start again every seven bars, so the expected values can be
  // worked out by hand.
  const price = time.map((_, i) => 10 + (i % 7));
  return { time, open: price, high: price.map((value) => value + 1), low: price, close: price };
}

/** A chart of 640 x 400 px whose drawing nobody sees; `frames` are those it asked for. */
export function chart(own: SettingObject = {}, period = 1, scripts = scriptsAtHand) {
  const frames: FrameRequestCallback[] = [];
  // The new length that push returns serves as the handle. Cancelling does nothing, so a cancelled
  // frame still runs.
  vi.stubGlobal('requestAnimationFrame', (frame: FrameRequestCallback) => frames.push(frame));
  vi.stubGlobal('cancelAnimationFrame', () => undefined);
  vi.spyOn(HTMLCanvasElement.prototype, 'getContext').mockReturnValue(null);
  // Emptied in place, because the tests hold this very array.
  errors.length = 0;

  const view = new FinanceChart(scripts);
  onTestFinished(() => view.destroy());
  const environment = new TestEnvironment();
  const settings = new PropertiesStore(JSON.stringify(defaultSettings));
  settings.updateFrom(new PropertiesStore(JSON.stringify(own)));
  const store = new HLOCDataSource(period, 2, 0.01, logger);
  fillStore(store, bars(500), false);
  view.setEnvironment(environment);
  view.resize(640, 400);
  view.setSettings(settings);
  const visible = view.range.setVisibleBarCount(60);
  view.setData(store);
  // With a last index of 499 and 60 visible bars the view starts at bar 440.
  view.range.scrollToBar(store.lastBarIndex + 1 - visible, false);
  // The queue is emptied before its frames run, so a frame requested by one of them waits for the
  // next call.
  const drawn = () => frames.splice(0).forEach((frame) => frame(0));
  drawn();
  return { view, settings, store, frames, drawn, storage: environment.storage };
}
