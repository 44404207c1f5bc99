/*
 * Checks openAnswer of BrowserService: which of two overlapping requests opens a page, and that a
 * failed one leads to a message.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { Subject, throwError } from 'rxjs';
import { LOGGER } from '@core/tokens';
import { ToastService } from '@ui/toast/toast.service';
import { BrowserService } from './browser.service';

// The second call ends the wait of the first, so the late 'deposit/1' finds nobody listening.
// Comparing the whole list of calls also rules out a second opening.
it('opens one page for two taps, that of the second', async () => {
  const browser = TestBed.inject(BrowserService);
  const openURL = vi.spyOn(browser, 'openURL').mockReturnValue();
  const [first, second] = [new Subject<string>(), new Subject<string>()];
  const taps = [first, second].map((address) => browser.openAnswer(address));
  second.next('deposit/2');
  first.next('deposit/1');
  await Promise.all(taps);
  expect(openURL.mock.calls).toEqual([['deposit/2']]);
});

// The service fetches the logger, the translations and the toasts only on failure, so this test
// alone provides them.
it('tells a client whose page was refused', async () => {
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: LOGGER, useValue: { error: vi.fn() } }],
  });
  const showMessage = vi.spyOn(TestBed.inject(ToastService), 'showMessage');
  await TestBed.inject(BrowserService).openAnswer(throwError(() => new Error('refused')));
  expect(showMessage).toHaveBeenCalledOnce();
});
