/*
 * Drives `AppErrorHandler` with a fake page, router, store and logger, and checks which way each
 * error goes: a reload of the page, or the log, the store and the crash report. The page is a real
 * `EventTarget` with the real `sessionStorage`, so the `online` event and the remembered reload
 * time work as in a browser. Fake timers also control `Date.now()`, on which the pause between
 * reloads depends.
 */
import { HttpErrorResponse } from '@angular/common/http';
import { ErrorHandler } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { FIREBASE_CRASHLYTICS, PHONE } from '@core/phone';
import { appError } from '@core/state/actions';
import { LOGGER } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { AppErrorHandler } from './app-error-handler';

describe('AppErrorHandler', () => {
  const reload = vi.fn();
  // Shared by all tests and not reset in `beforeEach`, so the test that goes offline sets it back
  // to true itself.
  const navigator = { onLine: true };
  const page = Object.assign(new EventTarget(), { sessionStorage, navigator, location: { reload } });
  const dispatch = vi.fn();
  const logged: unknown[] = [];
  // Rejects on purpose: the handler has to swallow this, or the rejection would come back to it as
  // a new error.
  const log = vi.fn(() => Promise.reject(new Error('no such plugin')));
  let handler: ErrorHandler;
  let screen: object | null;

  beforeEach(() => {
    vi.useFakeTimers();
    // The base class writes to the console as well; this keeps the test output quiet.
    vi.spyOn(console, 'error').mockReturnValue();
    vi.clearAllMocks();
    logged.length = 0;
    // A reload time left by an earlier test would hold back the first reload of the next one.
    sessionStorage.clear();
    TestBed.configureTestingModule({
      providers: [
        { provide: ErrorHandler, useClass: AppErrorHandler },
        { provide: LOGGER, useValue: { error: (text: unknown) => logged.push(text) } },
        { provide: Store, useValue: { dispatch } },
        { provide: Router, useValue: { lastSuccessfulNavigation: () => screen } },
        { provide: PHONE, useValue: { isNative: true } },
        { provide: FIREBASE_CRASHLYTICS, useValue: { log } },
        { provide: WindowRef, useValue: { NativeWindow: page } },
      ],
    });
    handler = TestBed.inject(ErrorHandler);
  });
  afterEach(() => void vi.useRealTimers());

  it('reads the words of what is no Error', () => {
    handler.handleError(new HttpErrorResponse({ url: 'news', status: 500, statusText: 'Down' }));
    expect(logged).toEqual(['Handled error: Http failure response for news: 500 Down']);
  });

  it.each([
    'Loading chunk 17 failed',
    'Failed to fetch dynamically imported module: https://app/chunk-1.js',
    'error loading dynamically imported module: https://app/chunk-1.js',
    'Importing a module script failed.',
  ])('loads the page anew after "%s", but not for ever', (message) => {
    const error = new Error(message);
    handler.handleError(error);
    expect([reload.mock.calls.length, logged.length]).toEqual([1, 0]);
    vi.advanceTimersByTime(9_999);
    // 9,999 ms after the reload is still under the pause of 10,000, so the error is logged
    // instead. The refused attempt does not renew the stored time.
    handler.handleError(error);
    expect([reload.mock.calls.length, logged.length]).toEqual([1, 1]);
    // Now exactly 10,000 ms have passed, which is no longer less than the pause, so the page
    // reloads again.
    vi.advanceTimersByTime(1);
    handler.handleError(error);
    expect(reload).toHaveBeenCalledTimes(2);
  });

  it.each([
    ['leaves a screen as it is', {}, 0],
    ['loads a page without any anew once there is one', null, 1],
  ])('without a network %s', (_, navigation, reloads) => {
    // The router fake reads `screen` on each call. An object stands for a finished navigation,
    // null for a page that has not shown anything yet.
    screen = navigation;
    navigator.onLine = false;
    handler.handleError(new Error('Importing a module script failed.'));
    expect(reload).not.toHaveBeenCalled();
    navigator.onLine = true;
    page.dispatchEvent(new Event('online'));
    expect(reload).toHaveBeenCalledTimes(reloads);
  });

  it('logs any other error, reports it, and leaves it in the crash report of a phone', () => {
    // Without a stack the logged text falls back to the message, which the test can compare word
    // for word.
    const error = Object.assign(new Error('broken'), { stack: undefined });
    handler.handleError(error);
    expect(logged).toEqual(['Handled error: broken']);
    expect(log).toHaveBeenCalledWith({ message: 'Handled error: broken' });
    expect(dispatch).toHaveBeenCalledWith(appError({ error }));
  });
});
