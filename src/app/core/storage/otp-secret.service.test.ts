/*
 * Checks where authenticator secrets are kept and which client gets them. A map plays the phone's
 * protected store, the page's local storage holds the unprotected copy, and a subject plays the
 * identity selected from the state. `onPhone` has to run before the service is first injected,
 * since it adds the provider of the protected store; the browser test leaves it out and gets the
 * default.
 */
import { TestBed } from '@angular/core/testing';
import { Store } from '@ngrx/store';
import { BehaviorSubject } from 'rxjs';
import { OtpSecretService, PROTECTED_STORE } from './otp-secret.service';

/**
 * In a browser, Capacitor's Preferences put this prefix before the key, so this is the entry that
 * `StorageService` reads and removes.
 */
const PLAIN = 'CapacitorStorage.app_otp_secret';

const identity = new BehaviorSubject<{ login: string } | null | undefined>(undefined);
const become = (login: string) => identity.next({ login });

function onPhone(secrets: Record<string, string> = {}) {
  const kept = new Map(Object.entries(secrets));
  const store = {
    keys: async () => ({ value: [...kept.keys()] }),
    // For an absent key the value itself is a rejected promise, so a service that read without
    // finding the key in `keys` first would fail the test.
    get: async ({ key }: { key: string }) => ({ value: kept.get(key) ?? Promise.reject() }),
    set: vi.fn(async ({ key, value }: { key: string; value: string }) => ({ value: !!kept.set(key, value) })),
    remove: async ({ key }: { key: string }) => ({ value: kept.delete(key) }),
  };
  TestBed.configureTestingModule({ providers: [{ provide: PROTECTED_STORE, useValue: store }] });
  return { secrets: TestBed.inject(OtpSecretService), store, kept };
}

beforeEach(() => {
  localStorage.clear();
  become('cora');
  TestBed.configureTestingModule({ providers: [{ provide: Store, useValue: { select: () => identity } }] });
});

it('keeps a secret in the protected store alone', async () => {
  const { secrets } = onPhone();
  await secrets.write('NEW');
  expect([await secrets.has(), await secrets.read(), localStorage.length]).toEqual([true, 'NEW', 0]);
  await secrets.remove();
  // One write and one removal make the revision 2.
  expect([await secrets.has(), await secrets.read(), secrets.revision]).toEqual([false, null, 2]);
});

it('gives up a plain copy only once it is protected', async () => {
  const { secrets, store, kept } = onPhone();
  localStorage.setItem(PLAIN, 'OLD');
  // The first attempt to protect the copy fails, so the read still gives the secret and leaves the
  // copy in place. The second read moves it under the key without an owner, where cora finds it
  // too.
  store.set.mockRejectedValueOnce(new Error('locked'));
  expect([await secrets.read(), localStorage.getItem(PLAIN)]).toEqual(['OLD', 'OLD']);
  expect([await secrets.read(), localStorage.getItem(PLAIN)]).toEqual(['OLD', null]);
  expect(kept.get('app_otp_secret')).toBe('OLD');
});

it('shows, replaces and removes only the secret of whoever is logged in', async () => {
  const { secrets, kept } = onPhone();
  await secrets.write('CORA');
  become('ines');
  expect([await secrets.has(), await secrets.read()]).toEqual([false, null]);
  await secrets.write('INES');
  // a pause
  identity.next(undefined);
  // The service skips undefined, so ines stays the client whom calls without an owner are about.
  expect(await secrets.read()).toBe('INES');
  expect([await secrets.read('cora'), await secrets.read('alex')]).toEqual(['CORA', null]);
  await secrets.remove();
  expect([...kept.values()]).toEqual(['CORA']);
});

it('leaves one without an owner to everybody, until it lets somebody in', async () => {
  const { secrets, kept } = onPhone({ app_otp_secret: 'OLD' });
  become('ines');
  // Neither client has a key of their own, so both fall back to the one without an owner.
  expect([await secrets.read(), await secrets.read('cora'), await secrets.read(null)]).toEqual([
    'OLD',
    'OLD',
    'OLD',
  ]);
  await secrets.adopt('cora');
  // Adopting moves the secret to cora's key. Ines now finds nothing, while a null owner, meaning a
  // login whose client isn't known yet, gets the first secret kept.
  expect([await secrets.has(), await secrets.read('cora'), await secrets.read(null)]).toEqual([
    false,
    'OLD',
    'OLD',
  ]);
  expect(kept.size).toBe(1);
});

it('finds nothing in a store that does not answer, and leaves everything as it is', async () => {
  vi.useFakeTimers();
  const { secrets, store } = onPhone({ 'app_otp_secret.cora': 'CORA' });
  localStorage.setItem(PLAIN, 'OLD');
  // The list of keys never arrives. After 3000 ms the questions are answered with false and null,
  // but the silence must not pass for an empty store, or the plain copy would be moved.
  vi.spyOn(store, 'keys').mockReturnValue(new Promise(() => {}));
  const found = Promise.all([secrets.has(), secrets.read()]);
  await vi.advanceTimersByTimeAsync(3000);
  expect(await found).toEqual([false, null]);
  expect([store.set.mock.calls.length, localStorage.getItem(PLAIN)]).toEqual([0, 'OLD']);
  store.set.mockReturnValue(new Promise(() => {}));
  // Handlers are attached before the clock moves, so that the rejections don't count as unhandled.
  // Changes have no substitute answer and must fail.
  const changes = [secrets.write('NEW'), secrets.remove()].map((change) =>
    change.then(
      () => 'done',
      () => 'failed',
    ),
  );
  await vi.advanceTimersByTimeAsync(3000);
  expect(await Promise.all(changes)).toEqual(['failed', 'failed']);
  vi.useRealTimers();
});

it('keeps none in a browser', async () => {
  const secrets = TestBed.inject(OtpSecretService);
  // Without a protected store the write must reject rather than fall back to local storage.
  await expect(secrets.write('NEW')).rejects.toThrow();
  expect([await secrets.has(), localStorage.length]).toEqual([false, 0]);
});
