/*
 * Shows the user's picture and details, the language and the rows that guard the login, and sends
 * the client on to the pages where these can be changed. Everything that depends on the user or on
 * the kind of session is computed from signals over the settings service, so the screen renders
 * before either is known and fills in later. The rows are built once, together with their
 * switches, and then only filtered. Edits of personal data don't happen here: they open an address
 * that the service generates.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import { PHONE } from '@core/phone';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import { initialsOf } from '@features/accounts/header';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { LanguageOptionsService } from '@ui/language/language-options.service';
import { RowGroupComponent } from '@ui/lists/row-group.component';
import { ProfilePictureComponent } from '@ui/profile-picture/profile-picture.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { MemberAreaSettingsService } from '../member-area-settings.service';
import { MemberPageComponent } from '../member-page.component';
import { PictureChooserComponent } from '../picture/picture-chooser.component';
import { MenuRowComponent } from '../rows/menu-row.component';
import { PushToggleRowComponent } from '../rows/push-toggle-row.component';
import { SwitchRowComponent } from '../rows/switch-row.component';
import { injectAuthenticator } from '../switches/authenticator';
import { injectRememberMe } from '../switches/remember-me';
import type { SettingSwitch } from '../switches/setting-switch';
import { injectSmsFactor } from '../switches/sms-factor';

/** Has a switch or leads somewhere, in one kind of session. Texts are translation keys. */
interface SettingRow {
  label: string;
  explanation: string;
  /**
   * Compared strictly with the session's flag, so a row belongs to one kind of session only. A
   * text that serves both, such as smsAuth, therefore needs two rows.
   */
  isLk2: boolean;
  /**
   * Keeps the row out of the list unless the app runs natively. Left out, the row shows in both
   * cases.
   */
  needsPhone?: true;
  setting?: SettingSwitch;
  open?: () => void;
}

const textsOf = (name: string) => ({
  label: `more.profile.${name}_option`,
  explanation: `more.profile.${name}_label`,
});

/** The client's picture and details, the language, and what guards the login. */
@Component({
  selector: 'kx-profile-settings',
  imports: [
    IconButtonComponent,
    LoaderComponent,
    MemberPageComponent,
    MenuRowComponent,
    PictureChooserComponent,
    ProfilePictureComponent,
    PushToggleRowComponent,
    RowGroupComponent,
    SwitchRowComponent,
    TranslatePipe,
  ],
  templateUrl: './profile-settings.component.html',
  providers: [MemberAreaSettingsService],
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProfileSettingsComponent {
  private readonly settings = inject(MemberAreaSettingsService);
  private readonly router = inject(Router);

  protected readonly icons = inject(COMMON_ICONS);
  protected readonly isNative = inject(PHONE).isNative;
  protected readonly languages = inject(LanguageOptionsService);
  protected readonly language = toSignal(this.languages.selectedLanguage$);
  protected readonly isLk2 = toSignal(this.settings.isLk2Enabled$);
  protected readonly user = toSignal(this.settings.currentUser$);

  /**
   * Has a value before the user is loaded too: the id falls back to an empty string and the
   * initials to a dash.
   */
  protected readonly picture = computed(() => {
    const user = this.user();
    return {
      id: user?.id?.toHexStringOrNull() ?? '',
      initials: initialsOf(user?.firstName, user?.lastName) || '-',
    };
  });

  /**
   * Details without text drop out, so the list is empty until the user is known, and a user with
   * an email but no names or phone gets one entry. Filtering the names before the join keeps a
   * lone last name free of a leading blank.
   */
  protected readonly details = computed(() => {
    const user = this.user();
    const fullName = [user?.firstName, user?.lastName].filter(Boolean).join(' ');
    return [
      { name: 'fullName', text: fullName, edit: () => this.changePersonalInfo() },
      { name: 'email', text: user?.email, edit: () => this.changePersonalInfo() },
      { name: 'mobilePhone', text: user?.phone, edit: () => this.changeSecurityInfo() },
    ].filter(({ text }) => text);
  });

  /**
   * The inject functions work only while the component is being constructed, so these switches
   * must be made in an initializer and not inside the computed below. All three exist in either
   * kind of session, even when their row is hidden, and keep their state when the filter runs
   * again.
   */
  private readonly allRows: readonly SettingRow[] = [
    { ...textsOf('persistCredentials'), isLk2: false, setting: injectRememberMe() },
    { ...textsOf('otpAuth'), isLk2: false, needsPhone: true, setting: injectAuthenticator() },
    { ...textsOf('smsAuth'), isLk2: false, open: () => this.changeSecurityInfo() },
    { ...textsOf('smsAuth'), isLk2: true, setting: injectSmsFactor() },
    {
      label: 'lk2.password.new.change',
      explanation: 'lk2.password.new.change_password',
      isLk2: true,
      open: () => this.changePassword(),
    },
  ];
  /**
   * While isLk2 is still undefined it equals neither true nor false, and no row shows. With false
   * in a browser, persistCredentials and the smsAuth link remain; a native app adds otpAuth. With
   * true there are the smsAuth switch and the password row.
   */
  protected readonly rows = computed(() =>
    this.allRows.filter(({ isLk2, needsPhone }) => isLk2 === this.isLk2() && (this.isNative || !needsPhone)),
  );

  constructor() {
    void inject(ANALYTICS).logScreenView('Profile Settings');
  }

  private changePersonalInfo(): void {
    this.settings.openPage(this.settings.generatePersonalInfoUrl());
  }

  private changeSecurityInfo(): void {
    this.settings.openPage(this.settings.generatePersonalSecurityUrl());
  }

  private changePassword(): void {
    // Merging keeps the query parameters that the address already has and adds fromText to them.
    void this.router.navigate([`/${AppRoutes.MEMBER_AREA}/${AppRoutes.CHANGE_PASSWORD}`], {
      queryParams: { fromText: 'more.profile.header' },
      queryParamsHandling: 'merge',
    });
  }
}
