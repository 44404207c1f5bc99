import { type Page, expect } from '@playwright/test';
import { type Deployment, noOutsideServices } from '@environments/app-environment';

/** Lets the local build run as an installation with these settings would. Several calls add up. */
export const deployWith = (page: Page, settings: Partial<Deployment>) =>
  page.addInitScript((given) => {
    const { deployment } = window as { deployment?: object };
    Object.assign(window, { deployment: { ...deployment, ...given } });
  }, settings);

export const firebaseKeys = {
  ...noOutsideServices.analytics,
  apiKey: 'key',
  projectId: 'project',
  appId: '1:1:web:1',
  utmContentToken: 'content',
};

/**
 * Stands in for the servers of the remote configuration, which hand out this document. The app fetches it after its
 * first screen; `arrived` waits until it is in force.
 */
export async function remoteSettings(page: Page, document: object) {
  await deployWith(page, { analytics: firebaseKeys });
  await page.route('https://firebaseinstallations.googleapis.com/**', (route) =>
    route.fulfill({ json: { refreshToken: 'refresh', authToken: { token: 'token', expiresIn: '604800s' } } }),
  );
  await page.route('https://firebaseremoteconfig.googleapis.com/**', (route) =>
    route.fulfill({
      headers: { ETag: String(Date.now()), 'Access-Control-Expose-Headers': 'ETag' },
      json: { state: 'UPDATE', templateVersion: 1, entries: { v1: JSON.stringify(document) } },
    }),
  );
  return { arrived: () => expect.poll(() => page.evaluate(isActivated)).toBe(true) };
}

/** Looks into the library's own database. */
async function isActivated(): Promise<boolean> {
  const name = 'firebase_remote_config';
  if (!(await indexedDB.databases()).some((database) => database.name === name)) return false;
  const result = <Value>(request: IDBRequest<Value>) =>
    new Promise<Value>((done) => (request.onsuccess = () => done(request.result)));
  const database = await result(indexedDB.open(name));
  const keys = await result(
    database.transaction('app_namespace_store').objectStore('app_namespace_store').getAllKeys(),
  );
  database.close();
  return keys.some((key) => String(key).endsWith(',active_config'));
}
