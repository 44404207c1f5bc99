import { inject } from '@angular/core';
import type { CanActivateFn } from '@angular/router';
import { LateEffects } from '@store/late-effects';

/** For a screen that reads slices which come with the effects, and that may be the page's first. */
export const wholeStoreGuard: CanActivateFn = async () => {
  await inject(LateEffects).start();
  return true;
};
