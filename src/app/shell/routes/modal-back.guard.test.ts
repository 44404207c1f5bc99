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

it('closes the dialog in place of going back, and the next step back leads to the page before', async () => {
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
  router.setUpLocationChangeListener();
  await router.navigateByUrl('/before', { replaceUrl: true });
  await router.navigateByUrl('/screen?id=1');

  const page = TestBed.inject(DOCUMENT);
  const dialog = Object.assign(page.createElement('ion-modal'), { dismiss: async () => dialog.remove() });
  page.body.append(dialog);
  TestBed.inject(Location).back();
  await vi.waitFor(() => expect(dialog.isConnected).toBe(false));
  await vi.waitFor(() => expect(page.location.href).toMatch(/\/screen\?id=1$/));
  expect(router.url).toBe('/screen?id=1');

  TestBed.runInInjectionContext(injectStepBack)('/elsewhere');
  await vi.waitFor(() => expect(router.url).toBe('/before'));
});
