import { InjectionToken, inject } from '@angular/core';
import { PHONE } from '@core/phone';
import { APP_ENVIRONMENT } from '@core/tokens';
import { QueryParamKeys, QueryParamStore } from '@ui/address/query-params';

/** "lk2" makes every client one of the personal area with a REST server of its own; a page's address can ask for it. */
export const LK_MODE = new InjectionToken<string | null>('LK_MODE', {
  factory: () =>
    inject(PHONE).isNative
      ? inject(APP_ENVIRONMENT).lkMode
      : (inject(QueryParamStore).get(QueryParamKeys.LK_MODE) ?? null),
});
