import { inject } from '@angular/core';
import type { ResolveFn } from '@angular/router';
import { Store } from '@ngrx/store';
import { resetCopyTrading } from '@store/copy/actions';

/** Copy trading begins anew each time that it is entered. */
export const copyStartResolver: ResolveFn<object> = () => {
  inject(Store).dispatch(resetCopyTrading());
  return {};
};
