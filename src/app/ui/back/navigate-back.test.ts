/*
 * Checks where the back button leads after various navigations, and what it reads for various
 * labels. The first test uses the real router with the location strategy that counts pages, since
 * that count tells whether there is a page of the app to go back to.
 */
import { APP_BASE_HREF, LocationStrategy } from '@angular/common';
import { inject } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { TranslateService, provideTranslateService } from '@ngx-translate/core';
import { LkModeLocationStrategy } from '../address/lk-mode-location-strategy';
import { BackButtonComponent } from './back-button.component';
import { NavigateBackComponent } from './navigate-back.component';

type Step = [address: string, replaceUrl?: boolean];

// With `/a` at 0 pages behind, a pushed `/b` has 1, and `/c` in its place keeps that 1, so the way
// back ends at `/a`. Where the count is 0, the component's default route is taken.
it.each<[string, Step[], string]>([
  ['the first page', [['/a', true]], '/watchlists'],
  ["a guard's redirect", [['/refused', true]], '/watchlists'],
  [
    'a page that replaced the first',
    [
      ['/a', true],
      ['/b', true],
    ],
    '/watchlists',
  ],
  ['a second page', [['/a', true], ['/b']], '/a'],
  ['a page that replaced the second', [['/a', true], ['/b'], ['/c', true]], '/a'],
])('goes back from %s', async (_, steps, expected) => {
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      provideRouter([
        { path: 'refused', canActivate: [() => inject(Router).parseUrl('/a')], children: [] },
        { path: '**', children: [] },
      ]),
      { provide: APP_BASE_HREF, useValue: '/' },
      { provide: LocationStrategy, useClass: LkModeLocationStrategy },
    ],
  });
  const router = TestBed.inject(Router);
  // Without this listener the router would not follow a step back in the history, and its `url`
  // would stay as it was.
  router.setUpLocationChangeListener();
  // Each navigation has to end before the next: the count is read from the entry that the last one
  // left.
  for (const [address, replaceUrl = false] of steps) await router.navigateByUrl(address, { replaceUrl });
  const fixture = TestBed.createComponent(NavigateBackComponent);
  await fixture.whenStable();
  (fixture.nativeElement as HTMLElement).querySelector<HTMLElement>('kx-back-button')!.click();
  await vi.waitFor(() => expect(router.url).toBe(expected));
});

// A key without a translation comes back unchanged, which the button takes for no name.
// `constructor` is a name that plain objects inherit, so a lookup may find something other than a
// text.
it.each([
  ['more.profile.header', 'Profile'],
  ['Your account is locked', 'Back'],
  ['constructor', 'Back'],
])('reads for the label %s: %s', async (label, expected) => {
  TestBed.configureTestingModule({ providers: [provideTranslateService({ lang: 'en' })] });
  const texts = { 'more.profile.header': 'Profile', 'utils.back': 'Back' };
  TestBed.inject(TranslateService).setTranslation('en', texts);
  const fixture = TestBed.createComponent(BackButtonComponent);
  fixture.componentRef.setInput('label', label);
  await fixture.whenStable();
  expect((fixture.nativeElement as HTMLElement).textContent.trim()).toBe(expected);
});
