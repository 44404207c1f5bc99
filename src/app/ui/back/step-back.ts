import { Location } from '@angular/common';
import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { pagesBehind } from '../address/counting-location-strategy';

/** One step back in the history. Before the app's first page lies another site, or nothing: it leads to `fallback`. */
export function injectStepBack(): (fallback: string) => void {
  const location = inject(Location);
  const router = inject(Router);
  return (fallback) => {
    if (pagesBehind(location.getState())) location.back();
    else void router.navigateByUrl(fallback);
  };
}
