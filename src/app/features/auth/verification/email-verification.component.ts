/*
 * Confirms a client's e-mail address with a code that is either brought in by the link or typed. A
 * submitted code goes out through `CodeCheck`, and the answer either becomes a refusal in
 * `check.notice` or leads on to the next screen. The template reads its notice and progress from
 * that same `check`, so checking and sending again share one state. A load of the steps is asked
 * for as the screen opens and once more after an accepted code.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, take } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { loadVerificationSteps } from '@store/verification/actions';
import { selectPersonalInfo, selectVerificationStepsView } from '@store/verification/selectors';
import { NavigateBackComponent } from '@ui/back/navigate-back.component';
import { PageComponent } from '@ui/page/page.component';
import { NotificationComponent } from '@ui/status/notification.component';
import { injectRefusalText, refusalNotice } from '@ui/status/refusal-text';
import { REFUSED, CodeCheck } from '../two-step/code-check';
import { SmsComponent } from '../two-step/entry/sms.component';
import { TwoStepVerificationService } from '../two-step/two-step-verification.service';
import { refreshSteps } from './refresh-steps';

@Component({
  selector: 'kx-email-verification',
  imports: [
    IonButton,
    NavigateBackComponent,
    NotificationComponent,
    PageComponent,
    RouterLink,
    SmsComponent,
    TranslatePipe,
  ],
  template: `
    <kx-page plain description="memberArea.email.description" heading="memberArea.email.header">
      <kx-navigate-back back [data]="back" />
      <p class="-mt-3 font-semibold break-all">{{ person()?.email }}</p>
      @if (check.notice(); as shown) {
        <kx-notification role="alert" [notification]="shown" />
      }
      <kx-sms
        [backBtnRequired]="false"
        [Error]="check.notice()"
        [Processing]="check.isProcessing()"
        [value]="code()"
        (generateCode)="resend()"
        (retryCode)="check.notice.set(undefined)"
        (submitCode)="submit($event)"
      />
      <ion-button fill="clear" routerLink="/home">{{
        'lk2.register.success.verify.email.later' | translate
      }}</ion-button>
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmailVerificationComponent {
  /** From the link of the e-mail. */
  readonly code = input<string>();

  private readonly store = inject(Store);
  private readonly router = inject(Router);
  /**
   * Handed to `takeUntilDestroyed` by hand, because `leadOn` runs long after construction, when
   * nothing can be injected any more.
   */
  private readonly life = inject(DestroyRef);
  private readonly verification = inject(TwoStepVerificationService);
  private readonly refusalText = injectRefusalText();
  protected readonly back = { text: 'utils.back', defaultRoute: AppRoutes.HOME };
  protected readonly person = this.store.selectSignal(selectPersonalInfo);
  /**
   * Made here and not injected, so a new screen starts with a notice and progress of its own.
   */
  protected readonly check = new CodeCheck();

  constructor() {
    refreshSteps();
  }

  protected resend(): void {
    this.check.resend(this.verification.regenerateEmailCode().pipe(unwrapRestResponse()));
  }

  protected submit(code: string | undefined): void {
    // Without a code no request goes out, and a notice that is already shown stays.
    if (!code) return;
    // `verifyEmail` is passed on without `unwrapRestResponse`, unlike the resending, because the
    // callback has to read `code` and the refusal from the whole answer.
    this.check.run(this.verification.verifyEmail(code), (answer) => {
      const isAccepted = answer.code === 'ok';
      if (isAccepted) this.leadOn();
      else
        this.check.notice.set(
          refusalNotice(REFUSED, this.refusalText(answer, 'components.login.SMSValidationWrongCode')),
        );
      // Tells `run` whether the code was accepted, after the notice or the way onward has been
      // set.
      return isAccepted;
    });
  }

  private leadOn(): void {
    this.store.dispatch(loadVerificationSteps({ forced: true }));
    // The view is undefined until steps are there, so `filter` waits for one. `take(1)` keeps
    // later changes in the store from navigating again, and a client who leaves first isn't pulled
    // back.
    this.store
      .select(selectVerificationStepsView)
      .pipe(filter(Boolean), take(1), takeUntilDestroyed(this.life))
      .subscribe(({ steps }) => {
        // `Email` doesn't count, as its own progress would make any client look as if he had
        // begun. With Phone at `initial` this is false and leads to `KYC_MIDDLE`; with Phone at
        // `pending` it is true and leads to `VERIFICATION_STEPS`. No other steps also gives false.
        const hasBegun = steps.some(({ name, status }) => name !== 'Email' && status !== 'initial');
        void this.router.navigate([hasBegun ? AppRoutes.VERIFICATION_STEPS : AppRoutes.KYC_MIDDLE]);
      });
  }
}
