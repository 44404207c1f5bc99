/*
 * Runs the picture service on a prepared storage and compares the picture it emits with the map it
 * leaves behind. The cases cover the order of lookup, a write and a read started together, and a
 * logout that removes the token at the same time.
 */
import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { StorageService } from '@core/storage/storage.service';
import { LOGGER } from '@core/tokens';
import { ProfilePictureService } from './profile-picture.service';

const TOKEN = 'abc';
/**
 * The SHA-256 of `TOKEN` in lowercase hex, which is how `sessionKeysOf` writes a session's key.
 */
const DIGEST = 'ba7816bf8f01cfea414140de5dae2223b00361a396177a9cb410ff61f20015ad';
const [OLD, NEW] = ['data:image/png;base64,old', 'data:image/png;base64,new'];

/**
 * Token and map have to be stored before the service is asked, since each of its turns reads both.
 */
async function deviceWith(map: unknown) {
  const storage = TestBed.inject(StorageService);
  await firstValueFrom(storage.setItem('app_token', TOKEN));
  await firstValueFrom(storage.setItem('app_avatar', map));
  const pictures = TestBed.inject(ProfilePictureService);
  return {
    storage,
    pictures,
    shown: () => firstValueFrom(pictures.avatar$),
    kept: () => firstValueFrom(storage.getItem('app_avatar')),
  };
}

beforeEach(() => void TestBed.configureTestingModule({ providers: [{ provide: LOGGER, useValue: {} }] }));
// What is left in localStorage would reach the next test.
afterEach(() => localStorage.clear());

// The user's own entry wins over the session's. A value that isn't a data address, such as 5,
// counts as no picture.
it.each([
  [{ me: NEW, [DIGEST]: OLD }, NEW],
  [{ [DIGEST]: OLD }, OLD],
  [{ [TOKEN]: OLD }, OLD],
  [{ other: OLD }, undefined],
  [{ me: 5 }, undefined],
  ['{broken', undefined],
])('finds in %j the picture %s', async (map, picture) => {
  const { pictures, shown } = await deviceWith(map);
  await pictures.getAvatar('me');
  expect(await shown()).toBe(picture);
});

it('keeps a picture without the token, also when a login looks for it meanwhile', async () => {
  const { pictures, shown, kept } = await deviceWith({ me: OLD, other: OLD, [TOKEN]: OLD });
  // Neither call waits for the other here: the service queues them, so the lookup reads the map
  // after the write and finds `NEW`, not `OLD`.
  await Promise.all([pictures.setAvatar('me', NEW), pictures.getAvatar('me')]);
  expect([await shown(), await kept()]).toEqual([NEW, { me: NEW, other: OLD, [DIGEST]: NEW }]);
});

it('drops the entries of a session whose token is removed right after', async () => {
  const { storage, pictures, shown, kept } = await deviceWith({ me: OLD, [TOKEN]: OLD, [DIGEST]: OLD });
  await pictures.getAvatar('me');
  // The service asks for the login as soon as it is called, ahead of the removal, and so still
  // knows which keys to drop.
  await Promise.all([pictures.deleteSessionAvatar(), storage.removeItem('app_token')]);
  expect([await shown(), await kept()]).toEqual([undefined, { me: OLD }]);
});
