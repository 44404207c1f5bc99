import type { Page } from '@playwright/test';
import { type FakePlugins, onPhone } from '../support/phone';
import { store } from '../support/storage';

/** A phone whose owner has seen the introduction. */
export async function usedPhone(page: Page, plugins: FakePlugins = {}, platform?: 'android' | 'ios') {
  const phone = await onPhone(page, { Browser: { open: () => {} }, ...plugins }, platform);
  await store(page, { app_onboarding_flag: 'Y' });
  return {
    ...phone,
    tapPush: (data: object) =>
      phone.emit('PushNotifications', 'pushNotificationActionPerformed', { notification: { data } }),
    openLink: (url: string) => phone.emit('App', 'appUrlOpen', { url }),
    async pauseAndResume() {
      await phone.setActive(false);
      await phone.setActive(true);
    },
  };
}

/** The lines of the app's log from now on. */
export function logOf(page: Page): string[] {
  const lines: string[] = [];
  page.on('console', (message) => lines.push(message.text()));
  return lines;
}

/** Tells whether the app has sent a text to the trading server, from now on. */
export function sentBy(page: Page) {
  let frames = '';
  page.on('websocket', (socket) => socket.on('framesent', ({ payload }) => (frames += String(payload))));
  return (text: string) => frames.includes(`[${[...Buffer.from(text, 'utf16le')].join()}]`);
}
