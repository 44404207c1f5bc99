/*
 * Checks the addresses that the builder makes for the member area and for the password reminder,
 * on phones and in a browser. builderOn() sets up the builder for one platform with fixed answers
 * from the server, and collects its log lines. The tables of cases then compare whole addresses,
 * so a change in encoding or in the order of parameters shows up.
 */
import { TestBed } from '@angular/core/testing';
import { TranslateService } from '@ngx-translate/core';
import { EMPTY, type Observable, Subject, firstValueFrom, of, throwError } from 'rxjs';
import { staticUrls } from '@environments/static-urls';
import { PHONE } from '@core/phone';
import { CoreStoreService } from '@core/state/core-store.service';
import { LOGGER } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { UsersService } from '@sdk/users/users-service';
import { MemberAreaUrlBuilderService } from './member-area-url-builder.service';

/**
 * Has a query already, since the builder appends its own part with '&'. The word 'secret' is what
 * the log is searched for.
 */
const LINK = 'https://member.example/in?sid=secret';

/**
 * By default the client is ready, the host name is empty, and the question about the country ends
 * without an answer.
 */
function builderOn(
  platform: string,
  { hostname = '', place = EMPTY as Observable<unknown>, isReady = of(true) as Observable<boolean> } = {},
) {
  const log: string[] = [];
  TestBed.configureTestingModule({
    providers: [
      { provide: PHONE, useValue: { platform, isNative: platform !== 'web' } },
      { provide: WindowRef, useValue: { NativeWindow: { location: { hostname } } } },
      {
        provide: UsersService,
        useValue: { userGetLkUrl: () => of({ lKUrl: LINK }), userLkGetLocation: () => place },
      },
      {
        provide: CoreStoreService,
        useValue: { onceReady$: isReady, sessionConnectionInfo$: of({ login: 'trvx-12345' }) },
      },
      { provide: TranslateService, useValue: { instant: (text: string) => text } },
      { provide: LOGGER, useValue: { info: (line: string) => log.push(line) } },
    ],
  });
  return { builder: TestBed.inject(MemberAreaUrlBuilderService), log };
}

/**
 * The path is encoded, the marketing parameters after it are not: they belong to the outer
 * address. The login 'trvx-12345' loses its prefix and becomes 'uid12345'.
 */
const deposit = (source: string) =>
  `%2Fdeposit%2F100&utm_source=${source}&utm_medium=app_webview&utm_campaign=uid12345`;

it.each([
  ['generateDepositUrl', 'android', deposit('ovx_android')],
  ['generateDepositUrl', 'ios', deposit('ovx_ios')],
  ['generateDepositUrl', 'web', deposit('ovx_pwa')],
  ['generateWithdrawUrl', 'web', '%2Fwithdraw%2F100'],
  ['generateTransferUrl', 'web', '%2Ftransfer%2F100'],
  ['generatePersonalInfoUrl', 'web', '%2Fprofile'],
  ['generatePersonalSecurityUrl', 'web', '%2Fprofile%2Fsecurity'],
  ['generateProfileVerificationUrl', 'web', '%2Fprofile%2Fverification'],
  ['generateMemberAreaUrl', 'web', '%2F'],
] as const)('%s on %s leads to %s, and keeps the link out of the log', async (name, platform, end) => {
  const { builder, log } = builderOn(platform);
  // Every method is given '100'; those whose expected ending lacks it have no use for the
  // argument.
  expect(await firstValueFrom(builder[name]('100'))).toBe(`${LINK}&redirect_url=${end}`);
  // The log line names the path, which begins with a slash, instead of the full address.
  expect(log[0]).toMatch(/^Opening External Url: \//);
  expect(log.join()).not.toContain('secret');
});

it.each(['generateMemberAreaUrl', 'generateRemindMeUrl'] as const)(
  '%s fails once the client has waited for too long',
  async (name) => {
    vi.useFakeTimers();
    // Registered at once, so that the real timers come back even when the test fails.
    onTestFinished(() => void vi.useRealTimers());
    const isReady = new Subject<boolean>();
    const { builder } = builderOn('ios', { isReady });
    // The expectation is attached before the clock moves; otherwise the promise would be rejected
    // with nobody listening.
    const outcome = expect(firstValueFrom(builder[name]())).rejects.toThrow('Timeout');
    await vi.advanceTimersByTimeAsync(10_000);
    // Readiness that comes after ten seconds is too late. If the builder waited any longer, this
    // would let it succeed and the test would fail.
    isReady.next(true);
    await outcome;
  },
);

const { EUEEA, DEFAULT } = staticUrls.remindMeURL;

// A phone goes by the country that the server reports, and falls back to the default when that
// fails or stays empty. A browser goes by its host name, and an unknown host gets the default too.
it.each([
  ['ios', { place: of({ country: 'no' }) }, EUEEA],
  ['ios', { place: of({ country: 'ca' }) }, DEFAULT],
  ['android', { place: throwError(() => new Error()) }, DEFAULT],
  ['android', { place: EMPTY }, DEFAULT],
  ['web', { hostname: 'app.orvexa-asia.example' }, 'https://www.orvexa-asia.example/remind'],
  ['web', { hostname: 'unknown.example' }, staticUrls.remindMeJurisdiction.DEFAULT],
])('finds the password reminder %#', async (platform, where, address) =>
  expect(await firstValueFrom(builderOn(platform, where).builder.generateRemindMeUrl())).toBe(address),
);

// A text that starts with a bracket would give an empty first piece; the second row shows that it
// is dropped.
it.each([
  ['Open [this] page', ['Open ', 'this', ' page']],
  ['[This] page', ['This', ' page']],
])('splits %j', (text, pieces) => expect(builderOn('web').builder.parseUrlLabel(text)).toEqual(pieces));
