/*
 * Checks how `SumsubService` renews tokens, holds back a success and closes the launcher. The
 * launcher is a mock whose results come from a subject, so each test plays the SDK itself, and
 * fake timers let it step through the hold.
 */
import { TestBed } from '@angular/core/testing';
import { provideMockStore } from '@ngrx/store/testing';
import { Subject, defer, of } from 'rxjs';
import { LocaleService } from '@core/locale/locale.service';
import { PHONE } from '@core/phone';
import { ProfileApi } from '@core/rest/apis';
import { KycResult, type Launcher } from './launcher';
import { SumsubService } from './sumsub.service';
import { SumsubWebLauncher } from './web-launcher';

function setUp() {
  let tokens = 0;
  // `defer` counts at each subscription, so a renewed token can be told from the first.
  const token$ = defer(() => of({ code: 'ok', data: { token: `token ${++tokens}` } }));
  const sdk = new Subject<KycResult>();
  const launcher = { launch: vi.fn<Launcher['launch']>(() => sdk), close: vi.fn() };
  TestBed.configureTestingModule({
    providers: [
      provideMockStore(),
      { provide: PHONE, useValue: { isNative: false } },
      { provide: LocaleService, useValue: { getLocale: () => 'de' } },
      { provide: ProfileApi, useValue: { getKYCToken: () => token$, getKYCPhoneToken: () => token$ } },
      { provide: SumsubWebLauncher, useValue: launcher },
    ],
  });
  return { service: TestBed.inject(SumsubService), sdk, launcher };
}

describe('SumsubService', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  it('renews the token, and reports a success only after it could be read', async () => {
    const { service, sdk, launcher } = setUp();
    const results: KycResult[] = [];
    service.launchPhoneVerificationSumsubSession().subscribe((result) => results.push(result));
    // The third argument of `launch` is the renewal. The launch itself used up token 1, so asking
    // again gives token 2.
    expect(await launcher.launch.mock.lastCall?.[2]()).toBe('token 2');

    // `PENDING` and `ERROR` are filtered out, and only `SUCCESS` starts the hold of 3000 ms. At
    // 2999 nothing has come yet; one more millisecond brings the result and the closing.
    for (const result of [KycResult.PENDING, KycResult.ERROR, KycResult.SUCCESS]) sdk.next(result);
    vi.advanceTimersByTime(2999);
    expect(results).toEqual([]);
    vi.advanceTimersByTime(1);
    expect(results).toEqual([KycResult.SUCCESS]);
    expect(launcher.close).toHaveBeenCalledOnce();
  });

  it('does not close the next step with the success of the one before', () => {
    const { service, sdk, launcher } = setUp();
    service.launchSumsubSession('Identities').subscribe();
    sdk.next(KycResult.SUCCESS);
    // Starts the second launch within the hold of the first. When that hold ends, launch 1 is
    // compared with the count of 2, and so the dialog of the new step stays open.
    service.launchSumsubSession('Phone').subscribe();
    vi.advanceTimersByTime(3000);
    expect(launcher.close).not.toHaveBeenCalled();
  });
});
