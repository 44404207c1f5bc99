import { Injectable, inject } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import {
  type MonoTypeOperatorFunction,
  type Observable,
  catchError,
  defaultIfEmpty,
  fromEvent,
  map,
  of,
  pipe,
  switchMap,
  take,
  takeUntil,
  throwIfEmpty,
  timeout,
} from 'rxjs';
import { PHONE } from '@core/phone';
import { CoreStoreService } from '@core/state/core-store.service';
import { LOGGER, STATIC_URLS } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { injectCommands } from '@sdk/inject-commands';
import { UsersService } from '@sdk/users/users-service';
import { PATIENCE_MS, injectPathWatch } from '@ui/actions/path-watch';
import {
  marketingQuery,
  redirectAddress,
  reminderOfCountry,
  reminderOfHost,
  splitAtBrackets,
} from './addresses';

/**
 * Addresses of the member area's web site. Each is asked for anew once the connection is ready; one that is lost or
 * takes too long fails, and none comes once the client has left the screen. Whoever has such an address is logged in as
 * the client, so the log never gets one.
 */
@Injectable({ providedIn: 'root' })
export class MemberAreaUrlBuilderService {
  private readonly urls = inject(STATIC_URLS);
  private readonly users = injectCommands(UsersService);
  private readonly core = inject(CoreStoreService);
  private readonly phone = inject(PHONE);
  private readonly page = inject(WindowRef).NativeWindow;
  private readonly translations = inject(TranslateService);
  private readonly logger = inject(LOGGER);
  private readonly watchPath = injectPathWatch();
  private readonly ready$ = this.core.onceReady$;

  generateDepositUrl(accountId: string): Observable<string> {
    const { depositURL } = this.urls;
    return this.addressOf(depositURL).pipe(
      switchMap((address) =>
        this.core.sessionConnectionInfo$.pipe(
          take(1),
          map(({ login }) => {
            const end = encodeURIComponent(accountId) + marketingQuery(this.phone.platform, login ?? '');
            this.logger.info(`Utm: ${depositURL}${end}`);
            return address + end;
          }),
        ),
      ),
    );
  }

  generateWithdrawUrl = (accountId: string) => this.addressOf(this.urls.withdrawURL, accountId);
  generateTransferUrl = (accountId: string) => this.addressOf(this.urls.transferURL, accountId);
  generatePersonalInfoUrl = () => this.addressOf(this.urls.personalInfoURL);
  generatePersonalSecurityUrl = () => this.addressOf(this.urls.personalSecurityUrl);
  generateProfileVerificationUrl = () => this.addressOf(this.urls.verificationProfileURL);
  generateMemberAreaUrl = () => this.addressOf('/');

  /** Where a forgotten password is replaced: nobody is logged in by this one, and no refusal keeps it back. */
  generateRemindMeUrl(): Observable<string> {
    if (!this.phone.isNative) return of(reminderOfHost(this.urls, this.page.location.hostname));
    return this.ready$.pipe(
      switchMap(() => this.users.userLkGetLocation()),
      map(({ country }) => country),
      catchError(() => of(null)),
      defaultIfEmpty(null),
      map((country) => reminderOfCountry(this.urls, country)),
      this.inTime(),
    );
  }

  /** The pieces of a text that has a link in brackets. */
  parseUrlLabel(key: string): string[] {
    return splitAtBrackets(this.translations.instant(key));
  }

  private addressOf(path: string, accountId = ''): Observable<string> {
    return this.ready$.pipe(
      switchMap(() => this.users.userGetLkUrl()),
      map(({ lKUrl }) => {
        if (!lKUrl) throw new Error('The server gave no link to the member area');
        this.logger.info(`Opening External Url: ${path}`);
        return redirectAddress(lKUrl, path) + accountId;
      }),
      this.inTime(),
    );
  }

  private inTime(): MonoTypeOperatorFunction<string> {
    const left$ = fromEvent(this.watchPath(), 'abort');
    return pipe(timeout({ first: PATIENCE_MS }), throwIfEmpty(), takeUntil(left$));
  }
}
