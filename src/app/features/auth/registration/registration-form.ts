import { inject, signal } from '@angular/core';
import { type AbstractControl, NonNullableFormBuilder, Validators } from '@angular/forms';
import { NavigationStart, Router } from '@angular/router';
import { filter, map, switchMap, takeUntil } from 'rxjs';
import { CommandError } from '@core/errors/command-error';
import { CaptchaNeededError } from '@core/errors/login-errors';
import { ResultCode } from '@core/errors/result-code';
import { answerOf } from '@core/network/answer-of';
import type { CaptchaToken } from '@sdk/users/login';
import { AuthService } from '@shell/session/auth.service';
import { failureNotice, globalErrorOf, showGlobalError, unexpectedFailure } from '@ui/forms/server-errors';
import { injectFailureWords, isRefusal } from '@ui/status/failure-words';

/** Without an answer the client may be registered all the same. */
const unansweredFailure = { ...unexpectedFailure, text: 'utils.outcome-unknown' };

/** How either form is sent: once at a time, with a captcha where the server demands one. */
export abstract class RegistrationForm {
  protected abstract readonly registrationForm: AbstractControl;
  protected readonly auth = inject(AuthService);
  protected readonly builder = inject(NonNullableFormBuilder);
  private readonly leaving = inject(Router).events.pipe(filter((event) => event instanceof NavigationStart));
  /** Counts only while the puzzle is shown. */
  protected readonly captchaV2 = this.builder.control({ value: '', disabled: true }, Validators.required);
  /** Each demand of the server gets a new puzzle. */
  protected readonly captchaDemands = signal<symbol[]>([]);
  protected readonly isRunning = signal(false);
  private readonly wordsOf = injectFailureWords();

  protected abstract send(captchaToken: CaptchaToken | undefined): Promise<unknown>;

  protected get notice() {
    return globalErrorOf(this.registrationForm);
  }

  protected get canRegister(): boolean {
    return this.registrationForm.valid || !!this.notice;
  }

  protected async register(): Promise<void> {
    if (this.isRunning() || !this.validate()) return;
    this.isRunning.set(true);
    try {
      const proof = await this.prove();
      // while the line was away the client may have left, or taken a consent back
      if (!proof || !this.validate()) return;
      if (navigator.onLine) await this.send(proof.captchaToken);
      else showGlobalError(this.registrationForm);
    } catch (failure) {
      const isCaptchaNeeded =
        failure instanceof CaptchaNeededError ||
        (failure instanceof CommandError && failure.ErrorCode === ResultCode.ERR_CAPTCHA_NEEDED);
      // a solved puzzle is good for one request
      this.captchaDemands.set(isCaptchaNeeded ? [Symbol()] : []);
      this.captchaV2.reset({ value: '', disabled: !isCaptchaNeeded });
      if (!isCaptchaNeeded) this.showFailure(failure);
    } finally {
      this.isRunning.set(false);
    }
  }

  protected showFailure(failure: unknown): void {
    const notice = isRefusal(failure) ? failureNotice(this.wordsOf(failure)) : unansweredFailure;
    showGlobalError(this.registrationForm, notice);
  }

  protected validate(): boolean {
    return this.canRegister;
  }

  private prove(): Promise<{ captchaToken: CaptchaToken | undefined } | undefined> {
    return answerOf(
      this.auth.onceReady$.pipe(
        switchMap(() => this.auth.getCaptchaTokenObject('RegistrationComponent', this.captchaV2.value)),
        map((captchaToken) => ({ captchaToken })),
        // the next screen may wait for the line too, and the form stands until then
        takeUntil(this.leaving),
      ),
    );
  }
}
