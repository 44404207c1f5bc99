/*
 * Gives the settings screens their data about user, account and addresses, and carries out what
 * they ask for: opening pages, reloading statistics, logging out. Store selections become streams
 * that skip empty values. The link list is put together again at each emission of the connection
 * stream, from the member area's address and the company's pages for the user's first tag. A known
 * address opens directly, a missing one is requested at the tap.
 */
import { DOCUMENT, DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { type Observable, combineLatest, defaultIfEmpty, filter, map, of, switchMap } from 'rxjs';
import { AppService } from '@core/app.service';
import { CompanyUrlService } from '@core/company-url.service';
import { logFailure } from '@core/errors/end-on-failure';
import { PHONE } from '@core/phone';
import { CoreStoreService, IS_LK2_SESSION } from '@core/state/core-store.service';
import { LOGGER } from '@core/tokens';
import { selectCurrentAccountItem } from '@features/accounts';
import { BrowserService } from '@shell/browser.service';
import { MemberAreaUrlBuilderService } from '@shell/member-area/member-area-url-builder.service';
import { injectAttempt } from '@shell/platform/attempt';
import { AuthService } from '@shell/session/auth.service';
import { loadStatistics } from '@store/accounts/actions';
import { selectCurrentUser, selectUserProfile } from '@store/user/selectors';
import { ProfilePictureService } from '@ui/profile-picture/profile-picture.service';

export enum InfoLinkKey {
  MEMBERAREA = 'member_area',
  WEBSITE = 'website',
  COMPANYNEWS = 'company_news',
  ABOUTUS = 'about_us',
  CLIENTAGREEMENT = 'client_agreement',
}

export interface InfoLink {
  key: InfoLinkKey;
  /** Missing when the server gave none: a tap asks again. */
  url?: string;
}

/**
 * Pairs a link with the name of the `CompanyUrlService` method that gives its address. The order
 * here is the order on the screen, and `as const` keeps the names literal, so that
 * `this.company[page]` type-checks.
 */
const companyPages = [
  [InfoLinkKey.WEBSITE, 'getWebsiteUrl'],
  [InfoLinkKey.COMPANYNEWS, 'getCompanyNewsUrl'],
  [InfoLinkKey.ABOUTUS, 'getAboutUsUrl'],
  [InfoLinkKey.CLIENTAGREEMENT, 'getClientAgreementUrl'],
] as const;

/**
 * What the screens of the member area share; each provides its own. The streams keep silent while the app logs in
 * anew, so a screen goes on showing what it knew.
 */
@Injectable()
export class MemberAreaSettingsService {
  private readonly store = inject(Store);
  private readonly auth = inject(AuthService);
  private readonly app = inject(AppService);
  private readonly urls = inject(MemberAreaUrlBuilderService);
  private readonly company = inject(CompanyUrlService);
  private readonly browser = inject(BrowserService);
  private readonly pictures = inject(ProfilePictureService);
  private readonly logger = inject(LOGGER);
  private readonly life = inject(DestroyRef);
  private readonly attempt = injectAttempt();
  /**
   * Undefined on a native phone; in a browser, the host name of the page, which is handed to each
   * of the company's address methods.
   */
  private readonly host = inject(PHONE).isNative ? undefined : inject(DOCUMENT).location.hostname;

  /**
   * Version 2.1 with build 45 reads `v2.1 (45)`, and without a build just `v2.1`.
   */
  readonly appVersion = `v${this.app.appVersion}${this.app.buildVersion ? ` (${this.app.buildVersion})` : ''}`;
  readonly connectionReady$ = inject(CoreStoreService).isReady$;
  readonly isLk2Enabled$ = inject(IS_LK2_SESSION);
  readonly currentUser$ = this.store.select(selectCurrentUser).pipe(filter(Boolean));
  readonly currentUserGeneralInfo$ = this.store.select(selectUserProfile).pipe(filter(Boolean));
  readonly currentAccount$ = this.store.select(selectCurrentAccountItem).pipe(
    filter(Boolean),
    map((account) => ({ ...account, editable: false })),
  );

  /**
   * `combineLatest` waits for both parts, so nothing is listed before the user is known. In an LK2
   * session the first part is empty and the four company pages remain; otherwise the member area
   * stands before them, five in all. A change of the user rebuilds the company pages without
   * requesting the member area's address again.
   */
  readonly infoItems$: Observable<InfoLink[]> = this.connectionReady$.pipe(
    switchMap(() =>
      combineLatest([
        this.isLk2Enabled$.pipe(switchMap((isLk2) => (isLk2 ? of([]) : this.memberAreaLink()))),
        this.currentUser$,
      ]),
    ),
    map(([first, { tags }]) => [...first, ...this.getInformationalLinks(tags?.[0])]),
  );

  generatePersonalInfoUrl = () => this.urls.generateProfileVerificationUrl();
  generatePersonalSecurityUrl = () => this.urls.generatePersonalSecurityUrl();

  getInformationalLinks(tag?: string | null): InfoLink[] {
    return companyPages.map(([key, page]) => ({ key, url: this.company[page](tag ?? '', this.host) }));
  }

  openLink({ url }: InfoLink): void {
    this.openPage(url ? of(url) : this.urls.generateMemberAreaUrl());
  }

  /** None once the screen has been left. */
  openPage(address$: Observable<string>): void {
    // The `DestroyRef` is passed explicitly because this runs on a tap, outside an injection
    // context.
    void this.browser.openAnswer(address$.pipe(takeUntilDestroyed(this.life)));
  }

  reloadAccountStats(accountId: number): void {
    this.store.dispatch(loadStatistics({ accountIds: [accountId] }));
  }

  /** The screen stays. */
  endSession(): void {
    // Started before the logout but not awaited, so the logout doesn't wait for the picture to go.
    this.deletePicture();
    this.auth.onLogout();
  }

  logout(): void {
    this.deletePicture();
    void this.auth.logOut();
  }

  private deletePicture(): void {
    void this.attempt('Picture:', () => this.pictures.deleteSessionAvatar());
  }

  /** The company's links don't depend on this one. */
  private memberAreaLink(): Observable<InfoLink[]> {
    // `combineLatest` needs a value from here. A request that ends without one therefore yields
    // `undefined`, and the link is listed with no `url` at all; without that default the company's
    // links would never show.
    return this.urls.generateMemberAreaUrl().pipe(
      logFailure(this.logger),
      defaultIfEmpty(undefined),
      map((url) => [{ key: InfoLinkKey.MEMBERAREA, ...(url && { url }) }]),
    );
  }
}
