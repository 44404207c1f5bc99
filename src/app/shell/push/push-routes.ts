import type { Params } from '@angular/router';
import type { Store } from '@ngrx/store';
import { EMPTY, catchError, firstValueFrom } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { answerOf } from '@core/network/answer-of';
import { OrderViewType } from '@core/order-view-type';
import { updateActiveInstrument } from '@core/state/actions';
import type { InstrumentFeed } from '@core/state/state';
import { StorageKeys } from '@core/storage/storage-keys';
import type { StorageService } from '@core/storage/storage.service';
import { type Account, AccountType } from '@sdk/accounts/account';
import type { InstrumentService } from '@sdk/instruments/instrument-service';
import { accountOnce } from '@store/accounts/account-once';
import { changeAccountShowMessage, changeCurrentAccount } from '@store/accounts/actions';
import { selectAccounts, selectShownAccountId } from '@store/accounts/selectors';
import { loadOrderById } from '@store/orders/actions';
import { loadDealById } from '@store/positions/actions';
import { selectWatchlistOnPush } from '@store/watchlists/actions';
import type { MemberAreaUrlBuilderService } from '../member-area/member-area-url-builder.service';

type PayloadKey =
  | 'type'
  | 'acc'
  | 'order'
  | 'deal'
  | 'deal_id'
  | 'symbol'
  | 'feedId'
  | 'wlIdHex'
  | 'trader_id'
  | 'link'
  | 'route'
  | 'returnUrl';
export type PushPayload = Readonly<Partial<Record<PayloadKey, string>>>;

export interface PushRouteContext {
  data: PushPayload;
  isGuest: boolean;
  /** Whether he is a client of the personal area. */
  isLK2: boolean;
  /** Of the screen that the client was on. */
  currentUrl: string;
  store: Store;
  storage: StorageService;
  urlBuilder: MemberAreaUrlBuilderService;
  instruments: InstrumentService;
  /** The one that the push names with its feed, once the server has been found to know it. */
  instrument?: InstrumentFeed;
}

/** An address of the app, whole or in its parts. */
type Target = string | { path: unknown[]; query?: Params };

/** The steps of a route, in the order in which they are taken. */
interface PushRoute {
  /** Without these the push names no screen. */
  needs?: readonly PayloadKey[];
  forClients?: true;
  /** Gets the account and the data ready, while the dialogs are still open. */
  load?: (push: PushRouteContext) => Promise<void>;
  /** Changes what the screens show, once the dialogs have closed. */
  choose?: (push: PushRouteContext) => void;
  target: (push: PushRouteContext) => Target | Promise<Target>;
  /** An outside address, which opens over the screen. */
  link?: (push: PushRouteContext) => string | undefined | Promise<string | undefined>;
}

const ROOT = '/';
const fromWatchlists = { from: AppRoutes.WATCHLISTS };

const events = (kind: string): PushRoute => ({
  target: () => ({ path: [AppRoutes.CORPORATE_EVENTS_LIST, kind] }),
});

/** The screen of the thing that a key of the payload names; it leads back to where the client was. */
const detail = (screen: string, key: PayloadKey): PushRoute => ({
  needs: [key],
  target: ({ data, currentUrl }) => ({ path: [screen, data[key]], query: { redirectUrl: currentUrl } }),
});

const copiedDeal: PushRoute = {
  needs: ['deal_id'],
  load: loadDeal,
  target: ({ data }) => ({ path: [AppRoutes.COPY_DEAL, data.deal_id] }),
};

const ownStrategy: PushRoute = {
  load: (push) => (push.isGuest ? keepAccount(push) : moveToAccount(push)),
  target: () => ({ path: [AppRoutes.COPY, AppRoutes.COPY_OVERVIEW, AppRoutes.COPY_MYSTRATEGY] }),
};

/** By the payload's `type`. */
export const pushNotificationRoutes: ReadonlyMap<string, PushRoute> = new Map(
  Object.entries<PushRoute>({
    chart: {
      load: findInstrument,
      choose: chooseInstrument,
      target: ({ data, instrument }) => ({
        path: [AppRoutes.CHART, AppRoutes.PATH_VIEW, ...(instrument || !data.symbol ? [] : [data.symbol])],
        query: fromWatchlists,
      }),
    },
    order_new: {
      load: findInstrument,
      choose: chooseInstrument,
      target: ({ data, instrument }) => ({
        path: [AppRoutes.ORDER],
        query: { ...fromWatchlists, ...(!instrument && { symbol: data.symbol }) },
      }),
    },
    wl_view: {
      needs: ['wlIdHex'],
      choose: ({ data, store }) => store.dispatch(selectWatchlistOnPush({ wlId: data.wlIdHex! })),
      target: () => AppRoutes.WATCHLISTS,
    },
    dividends: events(AppRoutes.DIVIDENDS),
    splits: events(AppRoutes.SPLITS),
    earnings: events(AppRoutes.EARNINGS),
    order: { ...detail(AppRoutes.ORDER, 'order'), load: loadOrder },
    deal: { ...detail(AppRoutes.DEAL, 'deal'), load: loadDeal },
    copy_top: { target: () => ROOT },
    copydeal_open: copiedDeal,
    copydeal_closed: copiedDeal,
    copy_newsubscription: ownStrategy,
    copy_unsubscribed: ownStrategy,
    copy_offer_changed: detail(AppRoutes.COPY_TRADER, 'trader_id'),
    news: {
      // a guest has the link opened by the screen, after the login
      target: ({ data, isGuest }) => ({
        path: [AppRoutes.ORDER],
        query: {
          tab: OrderViewType.NEWS,
          symbol: data.symbol,
          ...(isGuest && { link: data.link }),
          from: AppRoutes.HOME,
        },
      }),
      link: ({ data, isGuest }) => (isGuest ? undefined : data.link),
    },
    deposit: {
      forClients: true,
      load: moveToRealAccount,
      target: async ({ store }) =>
        (await answerOf(accountOnce(store))) ? AppRoutes.HOME : AppRoutes.ACCOUNTS,
      // a client of the personal area pays in within the app, from the start screen
      link: (push) => (push.isLK2 ? undefined : depositAddress(push)),
    },
    app_route: { needs: ['route'], target: ({ data }) => data.route! },
    third_party: { target: ({ data }) => data.returnUrl || ROOT, link: ({ data }) => data.link },
  }),
);

/** Of one that is gone, the screen says so by the symbol in its address. */
async function findInstrument(push: PushRouteContext): Promise<void> {
  const { symbol, feedId } = push.data;
  if (!symbol || !Number(feedId)) return;
  const search = push.instruments.instrumentSearch({ symbols: [symbol] }).pipe(catchError(() => EMPTY));
  const found = (await answerOf(search))?.instruments?.some((one) => one.symbol === symbol);
  if (found) push.instrument = { symbol, feedId: Number(feedId) };
}

function chooseInstrument({ instrument, store }: PushRouteContext): void {
  if (instrument) store.dispatch(updateActiveInstrument({ instrumentFeed: instrument }));
}

async function loadOrder(push: PushRouteContext): Promise<void> {
  await keepAccount(push);
  push.store.dispatch(loadOrderById(Number(push.data.acc), push.data.order!));
}

async function loadDeal(push: PushRouteContext): Promise<void> {
  await keepAccount(push);
  if (push.data.deal_id) push.store.dispatch(loadDealById({ dealId: push.data.deal_id }));
}

/** A guest finds himself in the push's account after his login. */
async function keepAccount({ data, isGuest, storage }: PushRouteContext): Promise<void> {
  const accountId = Number(data.acc);
  if (isGuest && accountId) await firstValueFrom(storage.setItem(StorageKeys.CURRENT_ACCOUNT, accountId));
}

async function moveToAccount({ data, store }: PushRouteContext): Promise<void> {
  const accountId = Number(data.acc);
  if (!(await answerOf(accountOnce(store)))) return;
  const accounts = await firstValueFrom(store.select(selectAccounts));
  const shownId = await firstValueFrom(store.select(selectShownAccountId));
  if (accounts.has(accountId) && accountId !== shownId) changeAccount(store, accountId);
}

async function moveToRealAccount({ store }: PushRouteContext): Promise<void> {
  const current = await answerOf(accountOnce(store));
  const payee = await payeeOf(store);
  if (payee && payee !== current) changeAccount(store, payee.id!);
}

async function depositAddress({ store, urlBuilder }: PushRouteContext): Promise<string | undefined> {
  const payee = await payeeOf(store);
  return payee && answerOf(urlBuilder.generateDepositUrl(String(payee.id)));
}

/** Money goes to the current account, or in place of a demo account to the first real one. */
async function payeeOf(store: Store): Promise<Account | undefined> {
  const current = await answerOf(accountOnce(store));
  if (current?.type !== AccountType.AT_DEMO_CFD) return current ?? undefined;
  const accounts = await firstValueFrom(store.select(selectAccounts));
  return [...accounts.values()].find(({ type }) => type === AccountType.AT_REAL_CFD);
}

function changeAccount(store: Store, accountId: number): void {
  store.dispatch(changeCurrentAccount({ accountId }));
  store.dispatch(changeAccountShowMessage());
}
