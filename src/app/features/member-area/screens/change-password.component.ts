/*
 * Sends the old and new password once the form is valid and the repetition matches, then shows
 * either the success or the reason for failure. `sendOnce` runs the request and reports its
 * outcome. Success switches the screen over and ends the session that made the change; a failure
 * is sorted by kind and shown at the field, on the form or as a notice. `isRunning` spans the
 * whole attempt and blocks a second one.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, ErrorHandler, inject, signal } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppService } from '@core/app.service';
import { TwoFactorFailedError } from '@core/errors/login-errors';
import { ProfileApi } from '@core/rest/apis';
import { ChangePasswordResult } from '@core/rest/codes';
import { isRestFailure, unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { COMMON_ICONS } from '@core/tokens';
import { PasswordStrengthComponent, injectRepetitionCheck } from '@features/auth';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { type Outcome, injectSendOnce } from '@ui/actions/send-once';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { EnterDirective } from '@ui/forms/enter.directive';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { PasswordFieldComponent } from '@ui/forms/password-field.component';
import { showFieldError, showGlobalError } from '@ui/forms/server-errors';
import { ScrollToDirective } from '@ui/scroll/scroll-to.directive';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';
import { OutcomeComponent } from '@ui/status/outcome.component';
import { refusalNotice } from '@ui/status/refusal-text';
import { MemberAreaSettingsService } from '../member-area-settings.service';
import { MemberPageComponent } from '../member-page.component';

/** An answer that names second factors arrives only once they have been passed. */
const successes: readonly unknown[] = [ChangePasswordResult.Success, ChangePasswordResult.PendingFactors];
/** Their message stands under the current password. */
const refusals: readonly unknown[] = [ChangePasswordResult.Denied, ChangePasswordResult.InternalError];

/** A client of the personal area changes the password, which ends the session. */
@Component({
  selector: 'kx-change-password',
  imports: [
    BusyLabelComponent,
    EnterDirective,
    FieldErrorComponent,
    IonButton,
    LocationBackComponent,
    MemberPageComponent,
    NgTemplateOutlet,
    NotificationComponent,
    OutcomeComponent,
    PasswordFieldComponent,
    PasswordStrengthComponent,
    ReactiveFormsModule,
    RouterLink,
    ScrollToDirective,
    TranslatePipe,
  ],
  templateUrl: './change-password.component.html',
  providers: [MemberAreaSettingsService],
  host: { class: 'ion-page', '(input)': 'unsent.set(undefined)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChangePasswordComponent {
  private readonly settings = inject(MemberAreaSettingsService);
  private readonly profile = inject(ProfileApi);
  private readonly app = inject(AppService);
  private readonly sendOnce = injectSendOnce();
  private readonly errors = inject(ErrorHandler);

  protected readonly picture = inject(COMMON_ICONS).password_success;
  protected readonly form = inject(NonNullableFormBuilder).group({
    oldPassword: ['', Validators.required],
    password: ['', Validators.required],
    passwordConfirm: ['', Validators.required],
  });
  /**
   * Compares the two entries of the new password; `changePassword` sends nothing while it returns
   * false.
   */
  private readonly isRepeated = injectRepetitionCheck(
    this.form.controls.password,
    this.form.controls.passwordConfirm,
  );
  /** Stands until the next try or edit. Nothing is wrong with what was typed, so the form stays valid. */
  protected readonly unsent = signal<NotificationModel | undefined>(undefined);
  protected readonly isRunning = signal(false);
  /**
   * Set on success and not reset here: a change that was made stays shown, although the session
   * behind it ends.
   */
  protected readonly isChanged = signal(false);

  protected async changePassword(): Promise<void> {
    // The form can be submitted by more than a button, so a running request and an invalid form
    // are both stopped here.
    if (this.isRunning() || this.form.invalid) return;
    if (!this.isRepeated()) return;
    const { oldPassword, password } = this.form.getRawValue();
    this.isRunning.set(true);
    // Takes away the notice of the last try, so that it doesn't stand beside the new one.
    this.unsent.set(undefined);
    const changePasswordRequestBody = { old_password: oldPassword, new_password: password };
    // Remembered before the request, to be compared with the token at the time of success. Passing
    // second factors can take a while, and a different token then means a different session, which
    // must not be ended.
    const session = this.app.getOpenAPIToken();
    const outcome = await this.sendOnce({
      name: 'lk2.password.new.change',
      done: 'lk2.password.reset.success.desc',
      request: this.profile.changePassword({ changePasswordRequestBody }).pipe(unwrapRestResponse()),
      isWeb: true,
      // Pending factors count as success too, so an answer with that result isn't taken for a
      // failure.
      isWhole: ({ result }) => successes.includes(result),
      onDone: () => {
        // Set before the session ends, so the success is already on the screen when the logout
        // takes effect.
        this.isChanged.set(true);
        // he may have logged in anew meanwhile
        if (this.app.getOpenAPIToken() === session) this.settings.endSession();
      },
    });
    // An outcome can also be missing altogether; then there is nothing to show, and only the
    // running state is cleared.
    if (outcome && outcome.state !== 'done') this.showFailure(outcome);
    this.isRunning.set(false);
  }

  /**
   * Picks the place for the message. A refusal from the list goes under the current password, in
   * the server's own words. Other failures become a notice: beside the form if the request was
   * never sent, on the form itself otherwise.
   */
  private showFailure(outcome: Exclude<Outcome<unknown>, { state: 'done' }>): void {
    // Only a refused outcome carries a failure; for the others this stays undefined, and the text
    // comes from the outcome.
    const failure = outcome.state === 'refused' ? outcome.failure : undefined;
    if (isRestFailure(failure) && refusals.includes(failure.data?.result)) {
      if (failure.msg) showFieldError(this.form.controls.oldPassword, failure.msg);
    } else {
      // A failed second factor brings its own message, which is preferred to the general text.
      const text = failure instanceof TwoFactorFailedError ? failure.message : outcome.text;
      const notice = refusalNotice('components.main.unxpectedErr.main', text);
      // Kept out of the form's errors, because those would make the form invalid and
      // `changePassword` would then stop at its first check.
      if (outcome.state === 'unsent') this.unsent.set(notice);
      else showGlobalError(this.form, notice);
    }
    // Showing the message doesn't replace reporting: the failure goes to the app's error handler
    // as well.
    if (failure) this.errors.handleError(failure);
  }
}
