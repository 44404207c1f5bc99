/*
 * Collects what the main settings screen shows and where its rows lead. Streams from the settings
 * service and the store become signals, and the profile card, the section's name and the menu are
 * computed from them, so they follow a change of session, language or verification progress.
 * Independently of the view, the constructor has the account's statistics reloaded on each
 * connection and each change of account. Rows either navigate inside the app, open a web page or
 * log out.
 */
import { ChangeDetectionStrategy, Component, computed, inject, signal, viewChild } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { catchError, distinctUntilKeyChanged, from, map, of, switchMap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { OtpSecretService } from '@core/storage/otp-secret.service';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import {
  AccountCardComponent,
  AccountMoneyOperationsComponent,
  UserProfileCardComponent,
  profileCardOf,
} from '@features/accounts';
import { selectVerificationProgress } from '@store/verification/selectors';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { RowGroupComponent } from '@ui/lists/row-group.component';
import { ProfilePictureComponent } from '@ui/profile-picture/profile-picture.component';
import { MemberAreaSettingsService } from '../member-area-settings.service';
import { MemberPageComponent } from '../member-page.component';
import { PictureChooserComponent } from '../picture/picture-chooser.component';
import { MenuRowComponent, type RowTarget } from '../rows/menu-row.component';

/**
 * One row of the menu. `isAbsent` left out means that the row is shown, so only conditional rows
 * need to set it.
 */
interface MenuItem {
  icon: string;
  label: string;
  note?: string;
  leadsTo?: RowTarget;
  isAbsent?: boolean;
  open: () => void;
}

const { ACCOUNTS, INFO, MEMBER_AREA, OTP, PROFILESETTINGS, VERIFICATION_STEPS } = AppRoutes;
/** Pixels of scrolling after which the profile card is out of sight. */
const CARD_HEIGHT = 110;

/** Who is logged in, the current account, and the ways to the settings and out. */
@Component({
  selector: 'kx-general-settings',
  imports: [
    AccountCardComponent,
    AccountMoneyOperationsComponent,
    LocationBackComponent,
    MemberPageComponent,
    MenuRowComponent,
    PictureChooserComponent,
    ProfilePictureComponent,
    RowGroupComponent,
    TranslatePipe,
    UserProfileCardComponent,
  ],
  templateUrl: './general-settings.component.html',
  providers: [MemberAreaSettingsService],
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GeneralSettingsComponent {
  private readonly settings = inject(MemberAreaSettingsService);
  private readonly router = inject(Router);
  private readonly analytics = inject(ANALYTICS);
  private readonly translations = inject(TranslateService);
  /**
   * Undefined until the stream first emits; until then the screen treats the session as not LK2.
   */
  private readonly isLk2 = toSignal(this.settings.isLk2Enabled$);
  private readonly progress = inject(Store).selectSignal(selectVerificationProgress);
  /**
   * A store that can't be read counts as holding no secret, and the row for the codes stays out of
   * the menu. The same goes for the time before the answer arrives.
   */
  private readonly isOTPEnabled = toSignal(
    from(inject(OtpSecretService).has()).pipe(catchError(() => of(false))),
  );

  protected readonly home = `/${AppRoutes.HOME}`;
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly chooser = viewChild(PictureChooserComponent);
  protected readonly isCardHidden = signal(false);
  protected readonly user = toSignal(this.settings.currentUser$);
  protected readonly account = toSignal(this.settings.currentAccount$);
  /** What this screen is called, also in the way back to it. */
  protected readonly section = computed(() =>
    this.isLk2() ? 'lk2.live-account-section' : 'memberArea.link',
  );
  /** A client of the personal area has no page in the member area. */
  protected readonly isNavigable = computed(() => {
    // False while no user is known. A user whose LK2 id is missing, has no hex form or is zero
    // gives true; a real id gives false.
    const user = this.user();
    return !!user && (!user.lk2UserId?.toHexStringOrNull() || user.lk2UserId.isZero());
  });

  /**
   * `stream` emits again when the language changes, so the company's name on the card follows it.
   * The first tag picks the text: `EU` becomes `components.register.jurisdictions.eu.main`, and a
   * profile without tags uses `cy`. A new profile drops the translation stream of the last one.
   */
  protected readonly userProfile = toSignal(
    this.settings.currentUserGeneralInfo$.pipe(
      switchMap((profile) =>
        this.translations
          .stream(`components.register.jurisdictions.${profile.tags?.[0]?.toLowerCase() ?? 'cy'}.main`)
          .pipe(map((company: string) => profileCardOf(profile, company))),
      ),
    ),
  );

  /**
   * Each inner array is one group of rows. The verification row differs by session: LK2 has its
   * own screen in the app, otherwise a web page opens. Its note reads `3/5` for three steps of
   * five and stays empty while the total is zero.
   */
  protected readonly menu = computed(() => {
    const { count, totalCount } = this.progress();
    const verification = this.isLk2()
      ? { label: 'lk2.verification.center.header', open: () => this.go(VERIFICATION_STEPS) }
      : {
          label: 'lk2.verification.center.menu',
          leadsTo: 'website' as const,
          open: () => this.openPersonalInfo(),
        };
    // prettier-ignore
    const groups: MenuItem[][] = [
      [{ icon: 'accounts', label: 'more.profile.manage_accounts', open: () => this.go(ACCOUNTS) }],
      [
        { icon: 'profile_settings', label: 'more.menu.profile_menu', open: () => this.go(MEMBER_AREA, PROFILESETTINGS) },
        { icon: 'icon_verification', ...verification, note: totalCount ? `${count}/${totalCount}` : '' },
        { icon: 'otp_menu', label: 'more.menu.otp_menu', open: () => this.go(MEMBER_AREA, OTP),
          isAbsent: !this.isOTPEnabled() },
        { icon: 'info_menu', label: 'more.menu.info_menu', open: () => this.go(MEMBER_AREA, INFO) },
      ],
      [{ icon: 'logout_menu', label: 'more.menu.logout_menu', leadsTo: 'exit', open: () => this.logout() }],
    ];
    // Drops only rows whose `isAbsent` is true; the group itself stays, even if it were to become
    // empty.
    return groups.map((items) => items.filter(({ isAbsent }) => !isAbsent));
  });

  /**
   * Each new connection subscribes to the account afresh, so `distinctUntilKeyChanged` has no
   * earlier id and lets the first account through. Statistics are thus reloaded after a reconnect
   * even if the account is the same, but not when merely its figures change.
   */
  constructor() {
    void this.analytics.logScreenView('General Settings');
    // the account follows its figures: asking at each of its values would never end
    this.settings.connectionReady$
      .pipe(
        switchMap(() => this.settings.currentAccount$.pipe(distinctUntilKeyChanged('id'))),
        takeUntilDestroyed(),
      )
      .subscribe(({ id }) => this.settings.reloadAccountStats(id));
  }

  protected onScroll(offset: number): void {
    // At exactly 110 pixels the card still counts as visible; scrolling back up shows it again.
    this.isCardHidden.set(offset > CARD_HEIGHT);
  }

  protected openPersonalInfo(): void {
    this.settings.openPage(this.settings.generatePersonalInfoUrl());
  }

  private logout(): void {
    // Recorded before the logout begins, and not awaited, so analytics can't hold it up.
    void this.analytics.logClick('logout');
    this.settings.logout();
  }

  private go(...path: string[]): void {
    // Tells the next screen where its way back leads and what to call it. `fromText` is a
    // translation key, not a finished text, and `merge` keeps the query parameters that are
    // already in the address.
    const queryParams = { from: MEMBER_AREA, fromText: this.section() };
    void this.router.navigate(path, { queryParams, queryParamsHandling: 'merge' });
  }
}
