import { inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { firstValueFrom, timer } from 'rxjs';
import { answerOf } from '@core/network/answer-of';
import { ProfileApi } from '@core/rest/apis';
import { SetSmsFactorResult } from '@core/rest/codes';
import { isOutcomeUnknown, isRestFailure, unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import { KycResult, SumsubService } from '@features/auth';
import { injectAttempt } from '@shell/platform/attempt';
import { setTwoFactorEnabled } from '@store/verification/actions';
import { selectPersonalInfo, selectSmsFactor } from '@store/verification/selectors';
import { type SettingSwitch, settingSwitch } from './setting-switch';

/** The personal area hears of a verified phone a moment after the app. */
const REPEAT_DELAY = 1000;

/** Whether the personal area asks for the code of a text message. */
export function injectSmsFactor(): SettingSwitch {
  const store = inject(Store);
  const profile = inject(ProfileApi);
  const sumsub = inject(SumsubService);
  const attempt = injectAttempt();
  const personalInfo = store.selectSignal(selectPersonalInfo);
  const isEnabled = store.selectSignal(selectSmsFactor);
  const set2faEnabled = (value: boolean) => store.dispatch(setTwoFactorEnabled({ value }));

  async function request(is_factor_required: boolean): Promise<void> {
    try {
      await firstValueFrom(
        profile.setSmsFactor({ setSmsFactorRequestBody: { is_factor_required } }).pipe(unwrapRestResponse()),
      );
    } catch (failure) {
      if (!lacksPhone(failure)) throw failure;
      const result = await firstValueFrom(sumsub.launchPhoneVerificationSumsubSession());
      if (result !== KycResult.SUCCESS) throw failure;
      await firstValueFrom(timer(REPEAT_DELAY));
      await request(is_factor_required);
    }
  }

  /** After a lost answer. If this one is lost too, the next login tells. */
  async function look(): Promise<void> {
    const info = await attempt('Text messages:', () =>
      answerOf(profile.getInfo().pipe(unwrapRestResponse())),
    );
    if (info) set2faEnabled(!!info.factors?.sms);
  }

  async function on2FaToggle(state: boolean): Promise<void> {
    set2faEnabled(state);
    try {
      await request(state);
      // a look at the message logs in anew, which may have loaded the former state
      set2faEnabled(state);
    } catch (failure) {
      set2faEnabled(!state);
      if (isOutcomeUnknown(failure)) await look();
      throw failure;
    }
  }

  return settingSwitch(() => (personalInfo() ? !!isEnabled() : undefined), on2FaToggle);
}

const lacksPhone = (failure: unknown) =>
  isRestFailure(failure) && failure.data?.result === SetSmsFactorResult.PhoneVerificationNeeded;
