/*
 * Drives the guard with a real router and the browser's own history, since what it must get right
 * is the address after a refused step back. A layer is laid over the screen, a step back or a tap
 * follows, and the test looks at the layer, the router and the address bar.
 */
import {
  APP_BASE_HREF,
  BrowserPlatformLocation,
  Location,
  LocationStrategy,
  PlatformLocation,
} from '@angular/common';
import { DOCUMENT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { LkModeLocationStrategy } from '@ui/address/lk-mode-location-strategy';
import { injectStepBack } from '@ui/back/step-back';
import { modalBackGuard } from './modal-back.guard';

/** Each lays something over the screen, and tells whether it is gone. */
const layers: Record<string, (page: Document) => () => boolean> = {
  // Dismissing takes the element out of the page, so being disconnected is the sign that it was
  // closed.
  dialog(page) {
    const dialog = Object.assign(page.createElement('ion-modal'), { dismiss: async () => dialog.remove() });
    page.body.append(dialog);
    return () => !dialog.isConnected;
  },
  'full chart'(page) {
    let isClosed = false;
    // This layer is no modal element: it hears the event, cancels it to show that it took the
    // step, and does so once only.
    const close = (back: Event) => (back.preventDefault(), (isClosed = true));
    page.addEventListener('kxback', close, { once: true });
    return () => isClosed;
  },
};

/** Goes from one page to a screen that the guard watches. */
async function openScreen(): Promise<Router> {
  TestBed.configureTestingModule({
    providers: [
      provideRouter([
        { path: 'screen', canDeactivate: [modalBackGuard], children: [] },
        { path: '**', children: [] },
      ]),
      { provide: PlatformLocation, useExisting: BrowserPlatformLocation },
      { provide: APP_BASE_HREF, useValue: '/' },
      { provide: LocationStrategy, useClass: LkModeLocationStrategy },
    ],
  });
  const router = TestBed.inject(Router);
  // Without this the router would not hear the browser's popstate, and going back would never
  // reach the guard.
  router.setUpLocationChangeListener();
  // Replacing the entry puts /before directly behind the screen, where the last step back has to
  // land.
  await router.navigateByUrl('/before', { replaceUrl: true });
  await router.navigateByUrl('/screen?id=1');
  return router;
}

it.each(Object.keys(layers))(
  'closes the %s in place of going back, and then leads to the page before',
  async (layer) => {
    const router = await openScreen();
    const page = TestBed.inject(DOCUMENT);
    const isClosed = layers[layer]!(page);
    TestBed.inject(Location).back();
    await vi.waitFor(() => expect(isClosed()).toBe(true));
    // The browser has already gone back when the guard refuses, so its address has to be put right
    // too; the router's own url would not show a mistake here.
    await vi.waitFor(() => expect(page.location.href).toMatch(/\/screen\?id=1$/));
    expect(router.url).toBe('/screen?id=1');

    // With the layer gone the same step leaves the screen, and goes to the page behind it instead
    // of the address given here.
    TestBed.runInInjectionContext(injectStepBack)('/elsewhere');
    await vi.waitFor(() => expect(router.url).toBe('/before'));
  },
);

it('lets a tap lead on under the cookie notice, which only a step back closes', async () => {
  const router = await openScreen();
  const page = TestBed.inject(DOCUMENT);
  const isClosed = layers['dialog']!(page);
  page.querySelector('ion-modal')!.id = 'cookie-modal';
  await router.navigateByUrl('/login');
  expect([router.url, isClosed()]).toEqual(['/login', false]);

  // The notice is still open, so this time the step back is spent on closing it.
  await router.navigateByUrl('/screen');
  TestBed.inject(Location).back();
  await vi.waitFor(() => expect(isClosed()).toBe(true));
  expect(router.url).toBe('/screen');
});
