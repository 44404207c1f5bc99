/*
 * Checks what address a route gets from the query of the page, which a stub of `PlatformLocation`
 * supplies for each row.
 */
import { APP_BASE_HREF, PlatformLocation } from '@angular/common';
import { TestBed } from '@angular/core/testing';
import { LkModeLocationStrategy } from './lk-mode-location-strategy';

// The second row keeps the route's query and fragment and puts `lkMode` between them; in the third
// the route's own value wins.
it.each([
  ['?lkMode=2&from=home', '/portfolio', '/portfolio?lkMode=2'],
  ['?lkMode=2', '/portfolio?tab=1#end', '/portfolio?tab=1&lkMode=2#end'],
  ['?lkMode=2', '/portfolio?lkMode=1', '/portfolio?lkMode=1'],
  ['?from=home', '/portfolio', '/portfolio'],
])('on a page with "%s" the route %s has the address %s', (search, route, address) => {
  TestBed.configureTestingModule({
    providers: [
      LkModeLocationStrategy,
      { provide: APP_BASE_HREF, useValue: '/' },
      { provide: PlatformLocation, useValue: { search, onPopState: vi.fn(), onHashChange: vi.fn() } },
    ],
  });
  expect(TestBed.inject(LkModeLocationStrategy).prepareExternalUrl(route)).toBe(address);
});
