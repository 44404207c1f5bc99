import { ErrorHandler, Injectable, Injector, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { describeError } from '@core/errors/command-error';
import { FIREBASE_CRASHLYTICS, PHONE } from '@core/phone';
import { reloadOnline } from '@core/reload';
import { appError } from '@core/state/actions';
import { LOGGER } from '@core/tokens';
import { WindowRef } from '@core/window-ref';

/** How bundlers and browsers say it. A server may answer with the start page in the part's place. */
const missingPart =
  /Loading chunk \d+ failed|(Failed to fetch|error loading) dynamically imported module|Importing a module script failed|not a valid JavaScript MIME type/i;

/** Whether a part of the app could not be loaded. */
export const isMissingPart = (error: unknown) => missingPart.test(describeError(error).message);

const RELOADED_AT = 'app_reloaded_at';
/** Milliseconds. A part that is missing after a reload too would else reload the page for ever. */
const RELOAD_PAUSE = 10_000;

/** Every error that nobody else has caught: it is logged and reported to the server. */
@Injectable()
export class AppErrorHandler extends ErrorHandler {
  // the logger and the store are asked for when there is an error: they may not be there yet
  private readonly injector = inject(Injector);

  override handleError(error: unknown): void {
    const { message, stack } = describeError(error);
    if (isMissingPart(error) && this.reload()) return;
    const text = `Handled error: ${stack ?? message}`;
    this.injector.get(LOGGER).error(text);
    if (this.injector.get(PHONE).isNative) {
      // its own failure would come back here, for ever
      this.injector
        .get(FIREBASE_CRASHLYTICS)
        .log({ message: text })
        .catch(() => {});
    }
    this.injector.get(Store).dispatch(appError({ error }));
    super.handleError(error);
  }

  /** After an update of the app the old page asks for parts that are gone; the new one knows the new parts. */
  private reload(): boolean {
    const page = this.injector.get(WindowRef).NativeWindow;
    if (!page.navigator.onLine) {
      // the next tap tries again, and what the client has typed stays
      if (this.injector.get(Router).lastSuccessfulNavigation()) return false;
      reloadOnline(page);
      return true;
    }
    const now = Date.now();
    try {
      if (now - Number(page.sessionStorage.getItem(RELOADED_AT)) < RELOAD_PAUSE) return false;
      page.sessionStorage.setItem(RELOADED_AT, String(now));
    } catch {
      // without a storage nothing would end the reloads
      return false;
    }
    page.location.reload();
    return true;
  }
}
