/*
 * Runs the automatic login by authenticator against faked servers and a faked store of secrets.
 * The first table checks that the right code is sent for a given secret and time. The second
 * checks whether the service offers to make another code after each kind of outcome. The real
 * generator is used in both, so the cleaning of secrets is covered too.
 */
import { TestBed } from '@angular/core/testing';
import { EMPTY, type Observable, firstValueFrom, of, throwError } from 'rxjs';
import { ProfileApi } from '@core/rest/apis';
import { ConnectionStatus } from '@core/state/connection-status';
import { CoreStoreService } from '@core/state/core-store.service';
import { OtpSecretService } from '@core/storage/otp-secret.service';
import { LOGGER } from '@core/tokens';
import { AuthResult } from '@sdk/users/login';
import { UsersService } from '@sdk/users/users-service';
import { TwoStepVerificationService } from './two-step-verification.service';

// The secret of the examples in RFC 6238.
const SECRET = 'GEZDGNBVGY3TQOJQGEZDGNBVGY3TQOJQ';

async function logInWith(secret: string, answer: Observable<unknown> = EMPTY) {
  // The service keeps a reference to this object, so a test that raises the revision afterwards
  // changes what the service sees.
  const secrets = { revision: 0, has: async () => true, read: async () => secret, adopt: async () => {} };
  const userLkCheckEquipment = vi.fn(() => answer);
  TestBed.configureTestingModule({
    providers: [
      { provide: OtpSecretService, useValue: secrets },
      { provide: UsersService, useValue: { userLkCheckEquipment } },
      { provide: ProfileApi, useValue: {} },
      { provide: LOGGER, useValue: { error: vi.fn() } },
      {
        provide: CoreStoreService,
        useValue: { connectionStatus$: of(ConnectionStatus.Ready), onceReady$: of(true) },
      },
    ],
  });
  const service = TestBed.inject(TwoStepVerificationService);
  // An answer that ends without a value rejects here just as an error does. Both are swallowed,
  // since the tests look at what was sent and what is decided afterwards.
  await firstValueFrom(service.generateAndVerifyTOTP('device', 'cora')).catch(() => {});
  return {
    secrets,
    sent: userLkCheckEquipment,
    canGenerate: () => firstValueFrom(service.canGenerateTOTP('cora')),
  };
}

afterEach(() => vi.useRealTimers());

// A code holds for 30 seconds, so second 59 lies in period 1. Seconds 1111111109 and 1111111111
// are only two apart but fall on both sides of a boundary, in periods 37037036 and 37037037, and
// so give different codes. The last two rows show that spaces, lower case and trailing parameters
// do not matter.
it.each([
  [SECRET, 59, '287082'],
  [SECRET, 1111111109, '081804'],
  [SECRET, 1111111111, '050471'],
  [' gezd gnbv gy3t qojq\tgezd gnbv gy3t qojq', 59, '287082'],
  [`${SECRET}&issuer=Orvexa&digits=6`, 59, '287082'],
])('makes of %j at second %i the code %s', async (secret, second, totp) => {
  // Without fake timers this sets only the date, so the promises and the import of the generator
  // run as usual.
  vi.setSystemTime(second * 1000);
  expect((await logInWith(secret)).sent).toHaveBeenCalledExactlyOnceWith({ deviceId: 'device', totp });
});

// A lost line neither answers nor fails, so it is not held against the secret. The last secret
// contains a character that Base32 does not have, so making the code throws before anything is
// sent.
it.each([
  ['was accepted', SECRET, of({ authResult: AuthResult.Authorized }), true],
  ['was lost with the line', SECRET, EMPTY, true],
  ['was wrong', SECRET, of({ authResult: AuthResult.WaitForTotpCode }), false],
  ['was refused', SECRET, throwError(() => new Error()), false],
  ['could not be made', 'no secret!', EMPTY, false],
])(
  'after a code that %s, decides on the next one until the secret changes',
  async (_, secret, answer, again) => {
    const { secrets, canGenerate } = await logInWith(secret, answer);
    expect(await canGenerate()).toBe(again);
    // The service remembers a failure as login and revision, here "cora 0". With revision 1 that
    // no longer matches, and the stored secret gets another chance.
    secrets.revision++;
    expect(await canGenerate()).toBe(true);
  },
);
