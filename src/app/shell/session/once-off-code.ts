import { Injectable, inject } from '@angular/core';
import { AppRoutes } from '@core/app-routes';
import { WindowRef } from '@core/window-ref';

const PARAMETER = 'token';

/** A login handed to the web build in the address that it is opened with, good for one time. */
@Injectable({ providedIn: 'root' })
export class OnceOffCode {
  private code = takeFromAddress(inject(WindowRef).NativeWindow);

  /** Null when there is none, or the server has answered it. */
  read(): string | null {
    return this.code;
  }

  forget(): void {
    this.code = null;
  }
}

/** Left there, it would stay in the history and go out as the referrer. */
function takeFromAddress({ location, history }: Window): string | null {
  const address = new URL(location.href);
  const code = address.searchParams.get(PARAMETER);
  // there it is the secret of a link from an e-mail, which is no login
  if (code === null || address.pathname.endsWith(`/${AppRoutes.FORGOT_PASSWORD_RESET}`)) return null;
  address.searchParams.delete(PARAMETER);
  history.replaceState(history.state, '', address);
  return code || null;
}
