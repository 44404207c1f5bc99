/*
 * Completes each address that the base class builds with the listed parameters of the page's
 * present address. The page is read anew on each call, so a parameter passes from one address to
 * the next.
 */
import { PlatformLocation } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { CountingLocationStrategy } from './counting-location-strategy';
import { QueryParamKeys } from './query-params';

const preserved: readonly string[] = [QueryParamKeys.LK_MODE];

/** Carries a few query parameters of the page's address over to every address that the router makes. */
@Injectable()
export class LkModeLocationStrategy extends CountingLocationStrategy {
  private readonly page = inject(PlatformLocation);

  override prepareExternalUrl(internal: string): string {
    const external = super.prepareExternalUrl(internal);
    const [address = '', fragment] = external.split('#');
    const own = new URLSearchParams(address.split('?')[1]);
    // A parameter that the route sets itself is left out here, so it never appears twice.
    const added = new URLSearchParams(
      [...new URLSearchParams(this.page.search)].filter(
        ([name]) => preserved.includes(name) && !own.has(name),
      ),
    );
    if (!added.size) return external;
    // The query must end before the fragment: `/portfolio?tab=1#end` becomes
    // `/portfolio?tab=1&lkMode=2#end`.
    return (
      address + (address.includes('?') ? '&' : '?') + added + (fragment === undefined ? '' : '#' + fragment)
    );
  }
}
