import { TestBed } from '@angular/core/testing';
import { Subject } from 'rxjs';
import { BrowserService } from './browser.service';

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
