/*
 * Runs the real Captcha service against a fake script loader, page object and store whose captcha
 * mode is enabled, so no network is needed. The loaders record what they are asked for, and the
 * tests compare that record with the outcome of `token` and `load`.
 */
import { TestBed } from '@angular/core/testing';
import { provideMockStore } from '@ngrx/store/testing';
import { firstValueFrom } from 'rxjs';
import { LazyLoadingScriptService } from '@core/lazy-loading-script.service';
import { LocaleService } from '@core/locale/locale.service';
import { selectCaptchaMode } from '@core/state/selectors';
import { APP_ENVIRONMENT, LOGGER } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { CaptchaType } from '@sdk/users/login';
import { Captcha } from './captcha';

it('a lost file of the captcha holds up no request, and is fetched again', async () => {
  vi.useFakeTimers();
  const scripts: string[] = [];
  // Never calls back, so `start` hangs after the script itself has loaded and only the timeout can
  // end the wait.
  const grecaptcha = { ready: () => {} };
  TestBed.configureTestingModule({
    providers: [
      provideMockStore({ selectors: [{ selector: selectCaptchaMode, value: 'enabled' }] }),
      { provide: APP_ENVIRONMENT, useValue: { reCaptchaScript: 'api.js', reCaptchaV3SiteKey: 'v3' } },
      {
        provide: LazyLoadingScriptService,
        useValue: {
          loadScriptAsync: async () => scripts.push('load'),
          forgetScript: () => scripts.push('forget'),
        },
      },
      { provide: LocaleService, useValue: { getLocale: () => 'en' } },
      { provide: LOGGER, useValue: { error: () => {} } },
      { provide: WindowRef, useValue: { NativeWindow: { grecaptcha } } },
    ],
  });
  const captcha = TestBed.inject(Captcha);
  // The default tells a stream that ends empty, which would give 'none', from one that emits
  // undefined, as a request needs in order to go on.
  const token = firstValueFrom(captcha.token('LoginComponent'), { defaultValue: 'none' });
  await vi.advanceTimersByTimeAsync(15_000);
  expect(await token).toBeUndefined();
  // Unlike `token`, `load` rejects on a timeout. The catch is attached before the clock moves, so
  // the rejection is never unhandled.
  const puzzle = captcha.load().catch(() => 'failed');
  await vi.advanceTimersByTimeAsync(15_000);
  expect(await puzzle).toBe('failed');
  expect(scripts).toEqual(['load', 'forget', 'load', 'forget']);
  vi.useRealTimers();
});

it('the unseen check goes on working after a puzzle, also in another language', async () => {
  // A set, because both calls ask the loader for the script: the same address twice leaves one
  // entry, a differing one would add a second.
  const scripts = new Set<string>();
  let locale = 'en';
  const grecaptcha = { ready: (then: () => void) => then(), execute: async (key: string) => `by ${key}` };
  TestBed.configureTestingModule({
    providers: [
      provideMockStore({ selectors: [{ selector: selectCaptchaMode, value: 'enabled' }] }),
      { provide: APP_ENVIRONMENT, useValue: { reCaptchaScript: 'api.js', reCaptchaV3SiteKey: 'v3' } },
      {
        provide: LazyLoadingScriptService,
        useValue: { loadScriptAsync: async (url: string) => scripts.add(url) },
      },
      { provide: LocaleService, useValue: { getLocale: () => locale } },
      { provide: WindowRef, useValue: { NativeWindow: { grecaptcha } } },
    ],
  });
  const captcha = TestBed.inject(Captcha);
  await captcha.load();
  // The address was fixed by the first `load`, so it keeps `hl=en` although the locale now reads
  // 'de'.
  locale = 'de';
  const token = await firstValueFrom(captcha.token('LoginComponent'));
  expect(token).toMatchObject({ type: CaptchaType.V3, value: 'by v3' });
  // the service allows one script a page, which names the key of the unseen check
  expect([...scripts]).toEqual(['api.js?render=v3&hl=en']);
});
