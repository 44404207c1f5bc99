/*
 * Gives the registration services a language switch and a login by token on another server. Both
 * wait for the connection with a time limit and clean up in finally, whatever the outcome. They
 * differ in failure: once a language is picked, switchLanguage() logs it and resolves, while
 * autologin() goes back to the default server and passes it on.
 */
import { inject, signal } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, switchMap, take, timeout } from 'rxjs';
import { failureText } from '@core/errors/command-error';
import {
  notifyAboutServerLocaleUpdate,
  resetConnectionUrlToDefault,
  updateCurrentLocale,
  updateNextConnectionUrl,
} from '@core/state/actions';
import { StoredLogin } from '@core/storage/stored-login';
import { LOGGER } from '@core/tokens';
import { injectCommands } from '@sdk/inject-commands';
import { AuthProvider } from '@sdk/users/login';
import { UsersService } from '@sdk/users/users-service';
import { AuthService } from '@shell/session/auth.service';
import { LanguageOptionsService } from '@ui/language/language-options.service';

/**
 * In milliseconds, so half a minute.
 */
const PATIENCE = 30_000;

interface LoginTarget {
  readonly serverAddress: string;
  readonly token: string;
  readonly authProvider: AuthProvider;
}

/** What both ways to register have in common: the language switch, and the login that follows. */
export abstract class RegistrationBase {
  protected readonly auth = inject(AuthService);
  protected readonly users = injectCommands(UsersService);
  protected readonly logger = inject(LOGGER);
  private readonly store = inject(Store);
  private readonly stored = inject(StoredLogin);
  private readonly languages = inject(LanguageOptionsService);
  private readonly translations = inject(TranslateService);

  readonly overlayVisible = signal(false);

  /** `afterwards` runs in the new language, still under the overlay. */
  async switchLanguage(afterwards?: () => Promise<unknown>): Promise<void> {
    const localeId = await this.languages.pickLanguage();
    // Without a choice the overlay never shows.
    if (!localeId) return;
    this.overlayVisible.set(true);
    try {
      const told = this.auth.onceReady$.pipe(
        switchMap(() => this.users.userSetSessionLanguage({ language: localeId })),
      );
      // The server is told first: if it fails or doesn't answer in time, neither the store nor the
      // translations have changed.
      await firstValueFrom(told.pipe(timeout(PATIENCE)));
      this.store.dispatch(updateCurrentLocale({ localeId }));
      this.store.dispatch(notifyAboutServerLocaleUpdate({ locale: localeId }));
      await firstValueFrom(this.translations.use(localeId));
      await afterwards?.();
    } catch (failure) {
      this.logger.info(`Language not switched: ${failureText(failure)}`);
    } finally {
      this.overlayVisible.set(false);
    }
  }

  /** Moves to the new client's server. The session's own login rests meanwhile, or it would log in a guest there. */
  protected async autologin({ serverAddress, token, authProvider }: LoginTarget): Promise<void> {
    this.auth.destroySubscriptions();
    try {
      // The new address is set before the wait for the connection. take(1) makes later connection
      // changes start no second login, and the time limit spans the connection, the login and the
      // storing together. The token is stored only once tokenConnect has emitted.
      this.store.dispatch(updateNextConnectionUrl({ url: serverAddress }));
      await firstValueFrom(
        this.auth.isConnected$.pipe(
          take(1),
          switchMap(() => this.auth.tokenConnect({ token, authProvider })),
          switchMap(() => this.stored.keep(token, serverAddress)),
          timeout(PATIENCE),
        ),
      );
    } catch (failure) {
      this.store.dispatch(resetConnectionUrlToDefault());
      // Passed on so that the caller can choose another way in, as Lk2RegistrationService does.
      throw failure;
    } finally {
      // The counterpart of destroySubscriptions() above, needed after a failure as well, or the
      // session's own login would stay at rest.
      this.auth.initializeSubscriptions();
    }
  }
}
