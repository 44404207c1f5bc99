/*
 * Maps each kind of client to the screens that a browser can show it, and brings a page to any one
 * of them. An entry of `clients` logs the page in, `idsAt` asks the broker for the ids that some
 * addresses need, and `startAt` puts them into the address, opens it, makes the taps and waits for
 * the content. The login has to come first, because `startAt` only navigates. `idsAt` and
 * `tradedAt` read through connections of their own, not through the page, and close them again.
 */
import { type Page, expect } from '@playwright/test';
import { firstValueFrom as one } from 'rxjs';
import type { Broker } from '../../broker/broker';
import { instanceId } from '../../broker/ids';
import { switchAccount } from '../market/market-client';
import { openBooks } from './books';
import { logIn, logInMember } from './session';

/** How each kind of client gets to the start screen. */
export const clients = {
  guest: (page: Page) => page.goto('/home'),
  trader: (page: Page) => logIn(page),
  // The same login as `trader`; only the account differs. The switch waits for `logIn`, which ends
  // once the start screen's address is reached.
  planHolder: (page: Page) => logIn(page).then(() => switchAccount(page, 'Euro account')),
  // `idsAt` opens its second books under this same address, so the transaction it names belongs to
  // the client who is logged in here.
  member: (page: Page) => logInMember(page, 'funds@orvexa.test'),
  unverified: (page: Page) => logInMember(page),
};
/**
 * Taken from the keys of `clients`, so a new kind of client does not compile until `screens` has a
 * record for it.
 */
export type Client = keyof typeof clients;

/**
 * `startAt` looks for `shows` after the last tap, so with `taps` it has to describe the screen
 * they lead to, not the one at the address.
 */
export interface Screen {
  /** A word after a colon stands for one of `idsAt`. */
  address: string;
  /** A selector of what is there only once the content is. */
  shows: string;
  /** A selector of figures that follow the prices. */
  moves?: string;
  /** For a screen that needs what those before have left for it: what is tapped, from the address on. */
  taps?: readonly string[];
}

const toQuestions = ['ion-checkbox', 'ion-button:text("Start")'];
/**
 * Adds two taps for each question to the two that start them, 2 + 5 * 2 = 12 in all. Each answer
 * is sought only in a `main` that has the number of its question, so the tap waits for the next
 * question instead of hitting an answer of the one before. The spread copies the list, which
 * leaves `toQuestions` as it is for the screen that stops at the first question.
 */
const toPortfolios = [1, 2, 3, 4, 5].reduce(
  (taps, step) => [...taps, `main:has(:text("Question ${step}")) kx-qaselection button`, ':text("Continue")'],
  toQuestions,
);

/** Every screen that a browser can reach without changing anything, under a client who has something to see on it. */
// prettier-ignore
export const screens: Record<Client, Record<string, Screen>> = {
  guest: {
    'guest-home': { address: '/home', shows: 'kx-home-sections kx-change-figure' },
    'guest-hub': { address: '/more', shows: 'kx-hub-section-base' },
    'watchlist': { address: '/watchlists', shows: 'kx-watchlist-item', moves: 'kx-virtual-rows' },
    'chart': { address: '/chart/view/EURUSD', shows: 'kx-chart canvas' },
    'dividends': { address: '/events/list/dividends', shows: 'kx-corporate-events-list kx-instrument-info' },
    'splits': { address: '/events/list/splits', shows: 'kx-corporate-events-list :text("1:3")' },
    'earnings': { address: '/events/list/earnings', shows: 'kx-corporate-events-list kx-instrument-info' },
    'tutorial': { address: '/tutorials', shows: 'kx-trading-tutorial kx-slider' },
    'seminar': { address: '/seminar', shows: 'kx-seminar kx-busy-label' },
    'seminar-success': { address: '/seminar/success', shows: ':text("You are registered")' },
    'login': { address: '/login', shows: 'kx-password-field' },
    'register': { address: '/register', shows: 'kx-register kx-text-field' },
    'welcome': { address: '/welcome', shows: ':text("Welcome to Orvexa")' },
    'forgot': { address: '/forgot', shows: 'kx-forgot-password kx-text-field' },
    'forgot-check': { address: '/forgot/check', shows: ':text("Check your e-mail")' },
    'forgot-success': { address: '/forgot/success', shows: ':text("Password changed")' },
    'reset-expired': { address: '/reset', shows: ':text("The password was not changed")' },
  },
  trader: {
    'home': { address: '/home', shows: 'kx-instrument-widget-simple-chart' },
    'hub': { address: '/more', shows: 'kx-hub-section-base' },
    'accounts': { address: '/accounts', shows: 'kx-account-card' },
    'account-real': { address: '/accounts/real', shows: 'kx-account-real kx-radio-group' },
    'member-area': { address: '/member-area', shows: 'kx-account-card' },
    'profile': { address: '/member-area/settings', shows: 'kx-profile-picture' },
    'information': { address: '/member-area/info', shows: 'kx-menu-row' },
    'positions': { address: '/portfolio/positions', shows: 'kx-deal-item', moves: 'kx-deal-list' },
    'orders': { address: '/portfolio/orders', shows: 'kx-order-item', moves: 'kx-live-stats' },
    'history': { address: '/portfolio/history', shows: 'kx-history-item' },
    'position': { address: '/positions/deal/:position', shows: 'kx-money-table', moves: 'kx-page' },
    'trade': { address: '/portfolio/history', taps: ['kx-history-item'], shows: 'kx-history-item-detail kx-deal-header' },
    'order-new': { address: '/orders/order?symbol=GBPUSD', shows: 'kx-order-fields', moves: 'kx-order-fields' },
    'order-edit': { address: '/orders/order/:order', shows: 'kx-order-edit kx-number-field' },
    'order-past': { address: '/orders/order/:pastOrder', shows: 'kx-order-info kx-detail' },
    'copy-top': { address: '/copy/overview/top', shows: 'kx-copy-widget-rating canvas' },
    'copy-rating': { address: '/copy/overview/rating', shows: 'kx-copy-widget-rating' },
    'copy-subscriptions': { address: '/copy/overview/subscriptions', shows: ':text("Your result")' },
    'copy-strategy': { address: '/copy/overview/mystrategy', shows: ':text("Let others follow you")' },
    'copy-contest': { address: '/copy/rating-contest', shows: 'kx-copy-contest-wrapper kx-copy-widget-rating' },
    'copy-trader': { address: '/copy/trader/90001', shows: 'kx-copy-info-table' },
    'copy-position': { address: '/copy/position/:copiedPosition', shows: 'kx-trader-profile', moves: 'kx-page' },
    'advice-intro': { address: '/vexoadvising', shows: 'kx-vexoadvising-welcome ion-checkbox' },
    'advice-question': { address: '/vexoadvising', taps: toQuestions, shows: 'kx-qaselection button' },
    'advice-portfolios': { address: '/vexoadvising', taps: toPortfolios, shows: 'kx-portfolio-stats' },
    'advice-finalize': { address: '/vexoadvising/finalize', shows: 'kx-vexoadvising-finalize kx-detail' },
  },
  planHolder: {
    'advice-plan': { address: '/vexoadvising/view/:plan', shows: 'kx-vexoadvising-view kx-deal-item', moves: 'kx-deal-list' },
  },
  unverified: {
    'verify-email': { address: '/verify', shows: 'kx-email-verification kx-sms' },
    'verification-steps': { address: '/verification-steps', shows: 'kx-verification-steps section' },
    'verification-prompt': { address: '/kyc-middle', shows: ':text("Start verification")' },
  },
  member: {
    'member-profile': { address: '/member-area/settings', shows: 'kx-profile-settings kx-switch-row' },
    'platform-selection': { address: '/accounts/trading-platform-selection', shows: 'kx-radio-group' },
    'account-open': { address: '/accounts/real-open?platform=ovx', shows: 'kx-account-real-open ion-button' },
    'transactions': { address: '/accounts/transactions', shows: 'kx-transaction-history a' },
    'transaction': { address: '/accounts/transactions/info/:transaction', shows: 'kx-transaction-info kx-detail' },
    'deposit': { address: '/accounts/transactions/deposit', shows: ':text("Payment method")' },
    'withdraw': { address: '/accounts/transactions/withdraw', shows: ':text("Withdrawal method")' },
    'change-password': { address: '/member-area/settings/change-password', shows: 'kx-password-strength' },
  },
};

/** What the addresses name. Most numbers follow the clock, so each broker has its own. */
export async function idsAt(broker: Broker): Promise<Record<string, string>> {
  const books = await openBooks(broker);
  const accountId = books.account().id!;
  const deals = await books.deals();
  // Only the first order is taken. With an empty list `order` is undefined and building the result
  // below throws, so the client needs a waiting order, and likewise a past one.
  const [order] = await one(books.trading.tradingOrderGetList({ accountId }));
  const [past] = await one(books.trading.tradingOrderGetHistory({ accountId, sortBy: 0, skip: 0, take: 1 }));
  // The requests are all answered by now. The plan and the favourites are still read from `books`
  // further down, without another request.
  books.close();
  const funds = await openBooks(broker, 'funds@orvexa.test');
  const withTransactions = funds.account('Dollars').id!;
  funds.close();
  // The first deal in the instrument counts if there are several; without one this throws.
  const dealIn = (symbol: string) => deals.find(({ instrument }) => instrument === symbol)!.id;
  // The keys have to match the words after the colons in `screens`. The transaction's id is not
  // looked up but computed from the account's id, so it holds only while the broker builds its ids
  // from the same parts.
  return {
    plan: books.account('Euro').vexoadvisingPortfolioId!.toHexString(),
    position: `${dealIn('EURUSD')}`,
    copiedPosition: `${dealIn('XAUUSD')}`,
    order: `${order!.orderId}`,
    pastOrder: `${past!.orderId}`,
    favourites: books.favourites.toHexString(),
    transaction: instanceId('unbooked', withTransactions, 0).toHexString(),
  };
}

/** The instruments of the trader's positions and orders: their prices are the account's, whatever screen is open. */
export async function tradedAt(broker: Broker, accountName?: string) {
  const books = await openBooks(broker);
  // Without a name this is the account that `account()` gives in `idsAt`.
  const orders = await one(books.trading.tradingOrderGetList({ accountId: books.account(accountName).id! }));
  const deals = await books.deals(accountName);
  books.close();
  // The set names an instrument once: two deals and an order in EURUSD leave a single entry.
  return new Set([...deals, ...orders].map(({ instrument }) => instrument));
}

/**
 * With `position` as 71, "/positions/deal/:position" becomes "/positions/deal/71". Only the first
 * such word is replaced, and an address without one comes back unchanged. A name that `ids` lacks
 * puts the text "undefined" into the address.
 */
export const addressOf = ({ address }: Screen, ids: Record<string, string>) =>
  address.replace(/:(\w+)/, (_, name: string) => ids[name]!);

/**
 * Many selectors match several elements, such as one card for each account; `first` keeps the
 * strict check for a single match from failing.
 */
export const contentOf = (page: Page, { shows }: Screen) => page.locator(shows).first();

/** Loads the page anew at a screen, and waits for its content. The client has logged in before. */
export async function startAt(page: Page, screen: Screen, ids: Record<string, string>) {
  await page.goto(addressOf(screen, ids));
  // In order, one at a time: each click waits until its element is there and can be clicked, so
  // the steps need no waits between them.
  for (const selector of screen.taps ?? []) await page.locator(selector).first().click();
  // The address is the message of a failure, with its colon word still in it, so it reads the same
  // whatever the ids are.
  await expect(contentOf(page, screen), screen.address).toBeVisible();
}
