/*
 * Sets a new password with the token from the page's query string. Each new query replaces the
 * token and decides whether the form or an error is shown. A submit passes the form's validity,
 * then the comparison of both fields, then the one sending of the request. The state of its
 * outcome leads to the success screen, to an error in place of the form, or to a notice above it.
 * On leaving, the app-wide token is emptied if it is one that this page took from a link.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NonNullableFormBuilder, ReactiveFormsModule, Validators } from '@angular/forms';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { map } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { AppService } from '@core/app.service';
import { ProfileApi } from '@core/rest/apis';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { injectSendOnce } from '@ui/actions/send-once';
import { NavigateBackComponent } from '@ui/back/navigate-back.component';
import { EnterDirective } from '@ui/forms/enter.directive';
import { FieldErrorComponent } from '@ui/forms/field-error.component';
import { PasswordFieldComponent } from '@ui/forms/password-field.component';
import { PageComponent } from '@ui/page/page.component';
import { ErrorComponent, type ErrorModel } from '@ui/status/error.component';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';
import { backToLogin } from '../back-to-login';
import { PasswordStrengthComponent } from './password-strength.component';
import { injectRepetitionCheck } from './repeated-password';

/**
 * Used for two cases: the route's data carries an error, or the sending ended with a text but in
 * none of the states handled by name.
 */
const notChanged: ErrorModel = {
  primaryText: 'lk2.password.reset.error.header',
  secondaryText: 'lk2.password.reset.error.desc',
};

/** Where the link of the e-mail leads. */
@Component({
  selector: 'kx-password-create',
  imports: [
    BusyLabelComponent,
    EnterDirective,
    ErrorComponent,
    FieldErrorComponent,
    IonButton,
    NavigateBackComponent,
    NotificationComponent,
    PageComponent,
    PasswordFieldComponent,
    PasswordStrengthComponent,
    ReactiveFormsModule,
    RouterLink,
    TranslatePipe,
  ],
  template: `
    <kx-page
      plain
      heading="lk2.password.reset.title"
      [description]="failure() ? undefined : 'lk2.password.new.desc'"
    >
      <kx-navigate-back back [data]="back" />
      @if (failure(); as error) {
        <kx-error [model]="error" />
        <ion-button routerLink="/login">{{ 'utils.back' | translate }}</ion-button>
      } @else {
        @if (unsent(); as notice) {
          <kx-notification role="alert" [notification]="notice" />
        }
        <form class="flex flex-col gap-4" [formGroup]="form" (kxEnter)="changePassword()">
          @let again = form.controls.password2;
          <kx-password-strength formControlName="password" label="lk2.password.new.password" />
          <div>
            <kx-password-field
              id="password2"
              autocomplete="new-password"
              label="lk2.password.new.confirm"
              [control]="again"
            />
            <kx-field-error [control]="again" />
          </div>
          <ion-button [disabled]="form.invalid" (click)="changePassword()">
            <kx-busy-label label="utils.confirm" [isBusy]="isRunning()" />
          </ion-button>
        </form>
      }
    </kx-page>
  `,
  host: { class: 'ion-page', '(input)': 'unsent.set(undefined)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PasswordCreateComponent {
  private readonly profile = inject(ProfileApi);
  private readonly router = inject(Router);
  private readonly sendOnce = injectSendOnce();
  private token = '';

  /**
   * A copy with another text, so the object that other screens share stays as it is.
   */
  protected readonly back = { ...backToLogin, text: 'components.app.page_login' };
  /**
   * Only the required check is visible here. The strength field adds its password rules to
   * `password` through `formControlName`, so `form.invalid` covers them too. Whether both fields
   * are equal is not part of the validity and is tested on submit.
   */
  protected readonly form = inject(NonNullableFormBuilder).group({
    password: ['', Validators.required],
    password2: ['', Validators.required],
  });
  /**
   * Has to stand below `form`, since fields are initialised in order and this one reads the
   * controls at once.
   */
  private readonly isRepeated = injectRepetitionCheck(
    this.form.controls.password,
    this.form.controls.password2,
  );
  /** Stands until the next try or edit. Nothing is wrong with what was typed, so the form stays valid. */
  protected readonly unsent = signal<NotificationModel | undefined>(undefined);
  /** The link is of no use any more. */
  protected readonly failure = signal<ErrorModel | undefined>(undefined);
  protected readonly isRunning = signal(false);

  constructor() {
    // Fetched during construction, because the callback on destroy runs later, when `inject` no
    // longer works.
    const app = inject(AppService);
    const route = inject(ActivatedRoute);
    // Keeps all the tokens seen during the life of the page. With the last one alone, a bearer set
    // for an earlier link would not be recognised on leaving.
    const tokens = new Set<string | undefined>();
    // on a phone a newer link opens in the screen that the old one has left
    route.queryParamMap.pipe(takeUntilDestroyed()).subscribe((query) => {
      this.token = query.get('token') ?? '';
      tokens.add(this.token);
      // The router swaps the snapshot before it emits the new query, so this data belongs to the
      // same navigation as the token. Setting `undefined` matters as well: it brings the form back
      // when a good link follows a bad one.
      this.failure.set(route.snapshot.data['error'] ? notChanged : undefined);
    });
    // a client who is logged in keeps his own bearer
    inject(DestroyRef).onDestroy(() => tokens.has(app.getOpenAPIToken()) && app.setOpenAPIToken(''));
  }

  protected async changePassword(): Promise<void> {
    // Enter gets here even while the button is disabled, so the validity has to be tested again.
    if (this.isRunning() || this.form.invalid) return;
    // On a mismatch the check itself puts the error on the second field, so there is nothing more
    // to report. With "Abcdefg1!" and "Abcdefg1" the form may be valid, yet nothing is sent.
    if (!this.isRepeated()) return;
    this.isRunning.set(true);
    this.unsent.set(undefined);
    // Built before the wait, so the request keeps the token and password of this moment even if a
    // newer link replaces `this.token` meanwhile.
    const resetPasswordConfirmRequestBody = {
      reset_token: this.token,
      new_password: this.form.getRawValue().password,
    };
    // The outcome may be missing or come without a text. Then no branch below applies, and the
    // form stays open for another try.
    const outcome = await this.sendOnce({
      name: 'lk2.password.reset.title',
      done: 'lk2.password.reset.success.desc',
      request: this.profile
        .resetPasswordConfirm({ resetPasswordConfirmRequestBody })
        // its success may bring nothing else
        .pipe(
          unwrapRestResponse(),
          map(() => true),
        ),
      isWeb: true,
    });
    // The order of the branches counts: `unknown` and `unsent` carry a text too, so they must be
    // tested before the last branch, which takes whatever text is left. Only `unsent` keeps the
    // form; `unknown` replaces it, as the password may have been changed already. `replaceUrl`
    // drops the link's address from the history, so Back does not lead to the form with a used
    // token.
    if (outcome?.state === 'done')
      await this.router.navigate([AppRoutes.FORGOT_PASSWORD, AppRoutes.FORGOT_PASSWORD_SUCCESS], {
        replaceUrl: true,
      });
    else if (outcome?.state === 'unknown') this.failure.set({ primaryText: outcome.text });
    else if (outcome?.state === 'unsent') this.unsent.set({ severity: 'error', text: outcome.text });
    // whoever has closed the dialog of a code may use the link again
    else if (outcome?.text) this.failure.set(notChanged);
    this.isRunning.set(false);
  }
}
