import { DestroyRef, Injectable, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { Observable, defer, filter, firstValueFrom, map, of, share, switchMap, take, tap, timer } from 'rxjs';
import { failureText } from '@core/errors/command-error';
import { LocaleService } from '@core/locale/locale.service';
import { answerOf } from '@core/network/answer-of';
import { PHONE } from '@core/phone';
import { ProfileApi } from '@core/rest/apis';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { LOGGER } from '@core/tokens';
import { selectVerificationStepsView } from '@store/verification/selectors';
import { KycResult, type Launcher } from './launcher';
import { SumsubNativeLauncher } from './native-launcher';
import { stepNeedsAction } from './steps';
import { SumsubWebLauncher } from './web-launcher';

/** How long the SDK's own word of success stays to be read. */
const SUCCESS_HOLD = 3000;

/** Runs a step in the identity service. Each launch gives `SUCCESS` or `INTERRUPTED`, once. */
@Injectable({ providedIn: 'root' })
export class SumsubService {
  private readonly profile = inject(ProfileApi);
  private readonly locale = inject(LocaleService);
  private readonly view = inject(Store).selectSignal(selectVerificationStepsView);
  private readonly launcher: Launcher = inject(PHONE).isNative
    ? inject(SumsubNativeLauncher)
    : inject(SumsubWebLauncher);
  private launches = 0;

  /** Without a name, the first step that needs action. */
  launchSumsubSession(stepName?: string): Observable<KycResult> {
    return defer(() => {
      const name = stepName ?? this.view()?.steps.find(stepNeedsAction)?.name;
      if (!name) throw new Error('No verification step needs action');
      return this.launch(this.profile.getKYCToken({ name }).pipe(unwrapRestResponse()));
    });
  }

  launchPhoneVerificationSumsubSession(): Observable<KycResult> {
    return this.launch(this.profile.getKYCPhoneToken().pipe(unwrapRestResponse()));
  }

  private launch(request: Observable<{ token: string }>): Observable<KycResult> {
    const token$ = request.pipe(map(({ token }) => token));
    return token$.pipe(switchMap((token) => this.show(token, () => firstValueFrom(token$))));
  }

  private show(token: string, renew: () => Promise<string>): Observable<KycResult> {
    const launch = ++this.launches;
    return this.launcher.launch(token, { lang: this.locale.getLocale() }, renew).pipe(
      filter((result) => result === KycResult.SUCCESS || result === KycResult.INTERRUPTED),
      take(1),
      switchMap((result) =>
        result === KycResult.SUCCESS ? timer(SUCCESS_HOLD).pipe(map(() => result)) : of(result),
      ),
      // during the hold the client may have gone on to the next step
      tap(() => launch === this.launches && this.launcher.close()),
      // the last step takes the prompt away, and its SDK still has to close
      share({ resetOnRefCountZero: false }),
    );
  }
}

/** For a screen's button: a launch that fails, or whose screen is left, ends without a result. */
export function injectLaunch(): (stepName: string) => Promise<KycResult | undefined> {
  const sumsub = inject(SumsubService);
  const logger = inject(LOGGER);
  const life = inject(DestroyRef);
  return async (stepName) => {
    try {
      const results = sumsub.launchSumsubSession(stepName).pipe(takeUntilDestroyed(life));
      return await answerOf(results);
    } catch (failure) {
      logger.error(`Verification: ${failureText(failure)}`);
      return undefined;
    }
  };
}
