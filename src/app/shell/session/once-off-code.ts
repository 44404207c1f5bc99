import { Injectable, inject } from '@angular/core';
import { AppRoutes } from '@core/app-routes';
import { WindowRef } from '@core/window-ref';

/** A login handed to the web build in its address, good for one time. */
@Injectable({ providedIn: 'root' })
export class OnceOffCode {
  private readonly location = inject(WindowRef).NativeWindow.location;
  private refused: string | null = null;

  /** Null when there is none, or only one that the server has refused. */
  read(): string | null {
    const { pathname, search } = this.location;
    // there it is the secret of a link from an e-mail, which is no login
    if (pathname.endsWith(`/${AppRoutes.FORGOT_PASSWORD_RESET}`)) return null;
    const code = new URLSearchParams(search).get('token');
    return code === this.refused ? null : code;
  }

  refuse(code: string | null): void {
    this.refused = code ?? this.refused;
  }
}
