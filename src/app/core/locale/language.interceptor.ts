/*
 * Adds a `lang` header with the stored locale to requests whose URL contains the host. Such a
 * request waits for the storage read; others pass unchanged.
 */
import type { HttpInterceptorFn } from '@angular/common/http';
import { inject } from '@angular/core';
import { switchMap } from 'rxjs';
import { StorageKeys } from '../storage/storage-keys';
import { StorageService } from '../storage/storage.service';
import { LOGGER } from '../tokens';

/** Tells the personal area at `host` the client's language. */
export const languageInterceptor =
  (host: string): HttpInterceptorFn =>
  (request, next) => {
    if (!request.url.includes(host)) return next(request);
    // Injected here, while the interceptor itself runs: the switchMap callback may run outside the
    // injection context.
    const logger = inject(LOGGER);
    return inject(StorageService)
      .getText(StorageKeys.APP_LOCALE)
      .pipe(
        switchMap((stored) => {
          if (!stored) logger.warn("LanguageInterceptor: unable to retrieve a locale, use 'en'");
          return next(request.clone({ setHeaders: { lang: stored || 'en' } }));
        }),
      );
  };
