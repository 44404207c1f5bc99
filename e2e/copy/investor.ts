import type { Page } from '@playwright/test';
import { fill } from '@core/codec/record';
import { ErrorPayload } from '@core/errors/command-error';
import { ResultCode } from '@core/errors/result-code';
import type { Broker } from '../../broker/broker';
import { submitLogin } from '../support/session';
import { storeNow } from '../support/storage';
import { expect } from '../trading/portfolio-client';

export const accounts = { dollars: 70_028, pocket: 70_030, noSignals: 70_031, netting: 70_033, demo: 70_034 };

/** The client who is new to copy trading comes to the address, with one of her accounts. */
export async function enterAsInvestor(page: Page, address: string, accountId = accounts.dollars) {
  await page.goto(address);
  await expect(page.getByLabel('E-mail')).toBeVisible();
  await storeNow(page, 'app_current_account', accountId);
  await submitLogin(page, 'investor@orvexa.test');
}

export const topDialog = (page: Page) => page.locator('ion-modal').last();
export const cards = (page: Page) => page.locator('kx-copy-widget-rating a');
export const card = (page: Page, strategy: string) => cards(page).filter({ hasText: strategy });
export const expectDialogs = (page: Page, count: number) =>
  expect(page.locator('ion-modal')).toHaveCount(count);

export const refuseNext = (broker: Broker, { id }: { id: number }, message: string) =>
  broker.failNext(id, ResultCode.ERR_ERROR_PARAM, fill(ErrorPayload, { message }).backingObject!);

/** Cuts the line with what is held on it, and waits until the page has asked for its content again. */
export async function reconnect(broker: Broker, loads: () => unknown[]) {
  const before = loads().length;
  broker.cut();
  broker.releaseAnswers();
  await expect.poll(() => loads().length).toBeGreaterThan(before);
}
