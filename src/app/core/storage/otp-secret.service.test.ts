import { TestBed } from '@angular/core/testing';
import { OtpSecretService, PROTECTED_STORE } from './otp-secret.service';

const PLAIN = 'CapacitorStorage.app_otp_secret';

function onPhone() {
  const kept = new Map<string, string>();
  const store = {
    keys: async () => ({ value: [...kept.keys()] }),
    get: async ({ key }: { key: string }) => ({ value: kept.get(key) ?? Promise.reject() }),
    set: vi.fn(async ({ key, value }: { key: string; value: string }) => ({ value: !!kept.set(key, value) })),
    remove: async ({ key }: { key: string }) => ({ value: kept.delete(key) }),
  };
  TestBed.configureTestingModule({ providers: [{ provide: PROTECTED_STORE, useValue: store }] });
  return { secrets: TestBed.inject(OtpSecretService), store, kept };
}

beforeEach(() => localStorage.clear());

it('keeps a secret in the protected store alone', async () => {
  const { secrets } = onPhone();
  await secrets.write('NEW');
  expect([await secrets.has(), await secrets.read(), localStorage.length]).toEqual([true, 'NEW', 0]);
  await secrets.remove();
  expect([await secrets.has(), await secrets.read(), secrets.revision]).toEqual([false, null, 2]);
});

it('gives up a plain copy only once it is protected', async () => {
  const { secrets, store, kept } = onPhone();
  localStorage.setItem(PLAIN, 'OLD');
  store.set.mockRejectedValueOnce(new Error('locked'));
  expect([await secrets.read(), localStorage.getItem(PLAIN)]).toEqual(['OLD', 'OLD']);
  expect([await secrets.read(), localStorage.getItem(PLAIN)]).toEqual(['OLD', null]);
  expect(kept.get('app_otp_secret')).toBe('OLD');
});

it('keeps none in a browser', async () => {
  const secrets = TestBed.inject(OtpSecretService);
  await expect(secrets.write('NEW')).rejects.toThrow();
  expect([await secrets.has(), localStorage.length]).toEqual([false, 0]);
});
