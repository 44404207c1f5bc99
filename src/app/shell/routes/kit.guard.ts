import type { CanActivateFn } from '@angular/router';

/** For a screen that may be the page's first: the kit, which it is made of, is no part of the first load. */
export const kitGuard: CanActivateFn = async () => {
  await import('@ui/kit');
  return true;
};
