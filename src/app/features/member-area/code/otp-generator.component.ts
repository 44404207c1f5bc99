/*
 * Shows a one-time code with a timer, and an error with a retry in its place when no code can be
 * made. The end of the timer and the retry both call the same method, which pushes into a subject;
 * the stream behind the shown value answers with a newly generated code. The timer's setup is
 * provided here so that a filling ring starts at the clock's current second.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { BehaviorSubject, catchError, map, of, switchMap } from 'rxjs';
import { TotpGeneratorService } from '@features/auth';
import { TIMER_CONFIG, TIMER_SETUP, createTimerSetup } from './timer-config';
import { ErrorComponent, type ErrorModel } from '@ui/status/error.component';
import { MemberPageComponent } from '../member-page.component';
import { TimerComponent } from './timer.component';

/** The authenticator's code of this half minute. */
@Component({
  selector: 'kx-otp-generator',
  imports: [ErrorComponent, MemberPageComponent, TimerComponent, TranslatePipe],
  template: `
    <kx-member-page header="more.otp.generator">
      @if (otpValue() === null) {
        <kx-error class="my-auto" [model]="failure" />
      } @else {
        <p class="-mt-2 text-medium">{{ 'more.otp.hint' | translate }}</p>
        <div class="-mx-4 flex justify-center">
          <kx-timer [value]="otpValue()" (timerFinished)="generateOTP()" />
        </div>
      }
    </kx-member-page>
  `,
  providers: [{ provide: TIMER_SETUP, useFactory: () => createTimerSetup(inject(TIMER_CONFIG)) }],
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OtpGeneratorComponent {
  private readonly totpGenerator = inject(TotpGeneratorService);
  /**
   * Its initial value asks for the first code. toSignal subscribes at once, so this field and the
   * generator must stand above the value that uses them.
   */
  private readonly regenerateOTP$$ = new BehaviorSubject<void>(undefined);

  /** Null when none can be made. The failure isn't logged: it may quote the secret. */
  protected readonly otpValue = toSignal(
    this.regenerateOTP$$.pipe(
      switchMap(() =>
        this.totpGenerator.generateToken().pipe(
          map(([code]) => code),
          catchError(() => of(null)),
        ),
      ),
    ),
  );
  /**
   * The action resolves straight away and doesn't wait for the new code.
   */
  protected readonly failure: ErrorModel = {
    primaryText: 'more.otp.error.header',
    secondaryText: 'more.otp.error.text',
    action: async () => this.generateOTP(),
  };

  /**
   * A request still pending is dropped for the new one. Errors are caught inside the switchMap, so
   * the subject's stream survives a failure and a retry can replace the null.
   */
  protected generateOTP(): void {
    this.regenerateOTP$$.next();
  }
}
