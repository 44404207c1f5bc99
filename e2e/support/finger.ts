import { setTimeout as wait } from 'node:timers/promises';
import type { Locator, Page } from '@playwright/test';

/** Milliseconds after which the app lets a tap through to what has come into the place of the last one. */
const SETTLED = 600;
/** Pixels within which two taps have the same place. */
const REACH = 30;

type Options = Parameters<Locator['hover']>[0];
type Tap = (this: Locator, options?: Options) => Promise<void>;

const lastTaps = new WeakMap<Page, { x: number; y: number }>();
const lastEnters = new WeakMap<Page, string>();
const unhurried = new WeakSet<object>();

/**
 * From now on locators look, as people do, before they tap a place again, or press Enter elsewhere. A double click stays
 * quick.
 */
export function tapUnhurriedly(page: Page) {
  const locators = Object.getPrototypeOf(page.locator('html')) as Locator;
  if (unhurried.has(locators)) return;
  unhurried.add(locators);
  for (const name of ['click', 'dblclick', 'tap', 'check', 'uncheck'] as const) {
    const tap: Tap = locators[name];
    locators[name] = async function (this: Locator, options?: Options) {
      if (!options?.trial) await lookAt(this, options);
      return tap.call(this, options);
    };
  }
  const { press } = locators;
  locators.press = async function (this: Locator, key, options) {
    const last = lastEnters.get(this.page());
    if (key === 'Enter' && last && last !== `${this}`) await wait(SETTLED);
    if (key === 'Enter') lastEnters.set(this.page(), `${this}`);
    return press.call(this, key, options);
  };
}

/** Waits until the target can be tapped, and gives its middle. */
async function lookAt(target: Locator, options?: Options): Promise<{ x: number; y: number }> {
  const page = target.page();
  // a trial of a click would count as a tap
  await target.hover({ ...options, trial: true });
  const box = await target.boundingBox({ timeout: 1000 }).catch(() => null);
  // it has gone again, or has another name by now
  if (!box) return lookAt(target, options);
  const place = { x: box.x + box.width / 2, y: box.y + box.height / 2 };
  const last = lastTaps.get(page);
  if (last && Math.hypot(place.x - last.x, place.y - last.y) < REACH) await wait(SETTLED);
  lastTaps.set(page, place);
  return place;
}

/** Where something stands once it has come to rest. */
export async function boxAtRest(target: Locator) {
  await target.scrollIntoViewIfNeeded();
  return (await target.boundingBox())!;
}

/** Two quick taps of a finger at one place: the second after a moment, or once something has come. */
export async function tapTwice(target: Locator, meanwhile: () => Promise<unknown> = () => wait(200)) {
  const { x, y } = await lookAt(target);
  const { touchscreen } = target.page();
  await touchscreen.tap(x, y);
  await meanwhile();
  await touchscreen.tap(x, y);
}
