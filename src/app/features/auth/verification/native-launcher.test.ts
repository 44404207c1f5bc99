/*
 * Checks which result the native launcher gives for the SDK's last status, using a fake builder
 * whose launch reports one status and then settles.
 */
import { firstValueFrom } from 'rxjs';
import { LOGGER } from '@core/tokens';
import { KycResult } from './launcher';
import { SumsubNativeLauncher } from './native-launcher';
import { TestBed } from '@angular/core/testing';
import { afterEach, expect, it, vi } from 'vitest';

afterEach(() => vi.unstubAllGlobals());

// `Pending` gives its result from the status handler. `Incomplete` is merely logged there, so its
// result comes from the launch settling.
it.each([
  ['Pending', KycResult.SUCCESS],
  ['Incomplete', KycResult.INTERRUPTED],
])('the native SDK that closes in the status %s gives %s', async (newStatus, result) => {
  // Filled by `withHandlers`, which the launcher calls before `launch`.
  let report: (event: object) => void;
  const builder = {
    withLocale: () => builder,
    withHandlers({ onStatusChanged }: { onStatusChanged: typeof report }) {
      report = onStatusChanged;
      return builder;
    },
    build: () => ({ launch: async () => report({ newStatus }) }),
  };
  vi.stubGlobal('SNSMobileSDK', { init: () => builder });
  TestBed.configureTestingModule({ providers: [{ provide: LOGGER, useValue: { info: vi.fn() } }] });
  const launch = TestBed.inject(SumsubNativeLauncher).launch('token', { lang: 'en' }, async () => 'next');
  expect(await firstValueFrom(launch)).toBe(result);
});
