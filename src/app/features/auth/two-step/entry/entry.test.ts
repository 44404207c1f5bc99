/*
 * Checks which jurisdiction is offered first, and how the reader of text messages behaves in a
 * browser and on Android. The reader runs against a made-up window object, so the test decides
 * which browser or plugin functions exist and how they answer. Failures are observed through the
 * fake logger, because nextCode itself ends with undefined instead of rejecting.
 */
import { TestBed } from '@angular/core/testing';
import { PHONE } from '@core/phone';
import { LOGGER, REMOTE_CONFIG } from '@core/tokens';
import { WindowRef } from '@core/window-ref';
import { preselected } from './jurisdiction.component';
import { SmsReader } from './sms-reader';

// The client's own order decides among preferred codes: of sc, bz and cy it is bz, the first one
// that is preferred at all. With none preferred, as in la and sc, the first code wins.
it.each([
  [['la', 'sc'], 'la'],
  [['sc', 'bz', 'cy'], 'bz'],
  [['nz', 'eu'], 'nz'],
  [[], undefined],
])('of the jurisdictions %j offers %s', (codes, code) => expect(preselected(codes)).toBe(code));

describe('the reader of text messages', () => {
  function readerOn(platform: string, NativeWindow: object) {
    const logger = { info: vi.fn(), error: vi.fn() };
    TestBed.configureTestingModule({
      providers: [
        { provide: PHONE, useValue: { platform, isNative: platform !== 'web' } },
        { provide: WindowRef, useValue: { NativeWindow } },
        { provide: REMOTE_CONFIG, useValue: { getBoolean: async () => true } },
        { provide: LOGGER, useValue: logger },
      ],
    });
    return { reader: TestBed.inject(SmsReader), logger };
  }
  afterEach(() => vi.useRealTimers());

  it('waits half a minute for a browser', async () => {
    vi.useFakeTimers();
    // The first call answers at once. Later ones stay pending until their signal aborts, and then
    // reject, as a browser's request does.
    const get = vi
      .fn(({ signal }: { signal: AbortSignal }) => new Promise((_, fail) => (signal.onabort = fail)))
      .mockResolvedValueOnce({ code: '1234' });
    const { reader, logger } = readerOn('web', { OTPCredential: {}, navigator: { credentials: { get } } });
    expect(await reader.nextCode()).toBe('1234');
    const second = reader.nextCode();
    // Moves the clock exactly to the reader's limit; the async variant also lets the promises
    // behind the timer run.
    await vi.advanceTimersByTimeAsync(30_000);
    expect(await second).toBeUndefined();
    expect(logger.error).toHaveBeenCalledOnce();
  });

  it("logs Android's hash and its failures", async () => {
    const smsRetriever = {
      getAppHash: (answer: (hash: string) => void) => answer('FA+9q'),
      startWatching: (_: unknown, fail: (reason: string) => void) => fail('TIMEOUT'),
    };
    const { reader, logger } = readerOn('android', { cordova: { plugins: { smsRetriever } } });
    reader.printAppHash();
    expect(await reader.nextCode()).toBeUndefined();
    expect(logger.error).toHaveBeenCalledWith('TIMEOUT');
    // The hash is logged only after the remote flag was read, and nobody hands out that promise,
    // so the test has to poll.
    await vi.waitFor(() =>
      expect(logger.info).toHaveBeenCalledWith('Android Build SMS Retriver Hash: FA+9q'),
    );
  });
});
