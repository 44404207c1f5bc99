/*
 * Takes one script through failure, retry and success. The separate document fetches nothing, so
 * the test fires the events itself.
 */
import { DOCUMENT } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { LazyLoadingScriptService } from './lazy-loading-script.service';

it('adds a script once, and again only after a failure', async () => {
  const page = document.implementation.createHTMLDocument();
  TestBed.configureTestingModule({ providers: [{ provide: DOCUMENT, useValue: page }] });
  const loader = TestBed.inject(LazyLoadingScriptService);
  // Looks the element up afresh each time, since a failure removes it and the retry adds another.
  const end = (event: string) => page.body.querySelector('script')!.dispatchEvent(new Event(event));

  const [first, meanwhile] = [loader.loadScriptAsync('engine.js'), loader.loadScriptAsync('engine.js')];
  end('error');
  await expect(first).rejects.toThrow('engine.js');
  await expect(meanwhile).rejects.toThrow('engine.js');

  const again = loader.loadScriptAsync('engine.js');
  end('load');
  // The late call gets the promise already kept, hence still one element.
  expect(await Promise.all([again, loader.loadScriptAsync('engine.js')])).toEqual([true, true]);
  expect(page.body.querySelectorAll('script')).toHaveLength(1);
});
