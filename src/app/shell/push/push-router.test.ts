/*
 * Runs PushRouter with the app's store slices and Angular's router, while storage, network,
 * dialogs, browser and deposit addresses are small stubs. Whatever a push brings about is written
 * to one list, `steps`: actions as objects, the rest as text. The tests tap first, connect second
 * and then compare the whole list, so they fix the order as well as the content. For a routed push
 * that order is account and data, `close`, the chosen instrument or watchlist, the address, and
 * last an outside link.
 */
import { TestBed } from '@angular/core/testing';
import { Router, provideRouter } from '@angular/router';
import { ActionsSubject, Store, provideStore } from '@ngrx/store';
import { of, skip } from 'rxjs';
import type { Backing } from '@core/codec/backing';
import { fill } from '@core/codec/record';
import {
  sessionIdentityUpdate,
  sessionUpdate,
  updateActiveInstrument,
  updateConnectionState,
} from '@core/state/actions';
import { INETWORK } from '@core/network/tokens';
import { ConnectionStatus } from '@core/state/connection-status';
import { StorageService } from '@core/storage/storage.service';
import { Account, AccountType } from '@sdk/accounts/account';
import { Instrument } from '@sdk/instruments/instrument';
import { InstrumentSearchFilter, InstrumentSearchResult } from '@sdk/instruments/search';
import { AuthorizeResponse } from '@sdk/users/login';
import { changeAccountShowMessage, changeCurrentAccount, updateAccounts } from '@store/accounts/actions';
import { loadOrderById } from '@store/orders/actions';
import { loadDealById } from '@store/positions/actions';
import { lateSlices } from '@store/late-slices';
import { slices } from '@store/root';
import { runtimeChecks } from '@store/runtime-checks';
import { selectWatchlistOnPush } from '@store/watchlists/actions';
import { ModalService } from '@ui/modal/modal.service';
import { BrowserService } from '../browser.service';
import { MemberAreaUrlBuilderService } from '../member-area/member-area-url-builder.service';
import { PushRouter } from './push-router';
import type { PushPayload } from './push-routes';

/**
 * These ids serve as payload values too: `acc: '2'` in a row means the first real account.
 */
const [DEMO, REAL] = [1, 2];
/**
 * Two real accounts are needed to tell the rules apart: a deposit from the demo account moves to
 * 2, the first real one, while a client already on 3 stays there.
 */
const accounts = [
  fill(Account, { id: DEMO, type: AccountType.AT_DEMO_CFD }),
  fill(Account, { id: REAL, type: AccountType.AT_REAL_CFD }),
  fill(Account, { id: 3, type: AccountType.AT_REAL_CFD }),
];

/** On the screen "/more", with the connection not ready yet. `steps` gets all that a push then does. */
async function start({
  isGuest = false,
  isLK2 = false,
  current = DEMO as number | null,
  owned = accounts,
}: {
  isGuest?: boolean;
  isLK2?: boolean;
  current?: number | null;
  owned?: Account[];
}) {
  // The stubs below hold on to this very array, so it may be emptied but not replaced.
  const steps: unknown[] = [];
  // Gives back undefined, which its users rely on: the route guard negates it to true and lets the
  // navigation pass, and `of(note(...))` still emits once, so that waiting for `setItem` ends.
  const note = (step: unknown) => void steps.push(step);
  // A guest's account change shows up only here, as `app_current_account=2`, since he has no
  // account list in the store to switch in.
  const storage = {
    getText: () => of(isGuest ? null : String(current)),
    setItem: (key: string, value: unknown) => of(note(`${key}=${value}`)),
  };
  // The catch-all route accepts any address, and its guard records the full url with the query. It
  // runs `always`, so that a navigation differing only in its parameters is noted too.
  TestBed.configureTestingModule({
    providers: [
      provideStore({ ...slices, ...lateSlices }, { runtimeChecks }),
      provideRouter([
        {
          path: '**',
          children: [],
          canActivate: [(_, { url }) => !note(url)],
          runGuardsAndResolvers: 'always',
        },
      ]),
      { provide: StorageService, useValue: storage },
      // the server knows of one instrument
      {
        provide: INETWORK,
        useValue: {
          // Answers with the instrument only if the filter asks for `TSLA.nq`. For `GONE` the list
          // is empty, so no instrument is chosen and the symbol stays in the address.
          commandRequest: (_: number, filter: Backing) => {
            const isKnown = new InstrumentSearchFilter(filter).symbols?.includes(symbol);
            const instruments = isKnown ? [fill(Instrument, { symbol })] : [];
            return of(fill(InstrumentSearchResult, { instruments }).backingObject);
          },
        },
      },
      { provide: ModalService, useValue: { dismissAll: async () => note('close') } },
      { provide: BrowserService, useValue: { openBeside: (link?: string) => link && note(`open ${link}`) } },
      {
        provide: MemberAreaUrlBuilderService,
        useValue: { generateDepositUrl: (id: string) => of(`deposit/${id}`) },
      },
    ],
  });
  // The router waits for a ready connection, a login answer and an identity. The last two are
  // supplied here; the first is left to `connect`.
  const store = TestBed.inject(Store);
  store.dispatch(sessionUpdate({ authResponse: fill(AuthorizeResponse, { isGuest }) }));
  store.dispatch(
    sessionIdentityUpdate({ identityInfo: { login: 'a', isGuest, isLK2, shouldShowGuest: true } }),
  );
  if (!isGuest) store.dispatch(updateAccounts({ accounts: owned, currentAccountId: current }));
  await TestBed.inject(Router).navigateByUrl('/more');
  // Drops the `/more` that the guard has just recorded. The screen itself remains and comes back
  // in the expectations as `redirectUrl=%2Fmore`.
  steps.length = 0;
  const connect = () => {
    store.dispatch(updateConnectionState({ status: ConnectionStatus.Ready }));
    // ActionsSubject replays its latest action to a new subscriber, here the connection update,
    // and `skip(1)` leaves that out. Subscribing in the same turn as the dispatch is early enough,
    // because the waiting `open` goes on only in a later microtask.
    TestBed.inject(ActionsSubject).pipe(skip(1)).subscribe(note);
  };
  return { steps, connect };
}

const guest = { isGuest: true };
/**
 * The payload has the feed as the text '5', the action has it as the number 5. With feed '0' there
 * is no search and this action is not expected.
 */
const tesla = updateActiveInstrument({ instrumentFeed: { symbol: 'TSLA.nq', feedId: 5 } });
/**
 * Both actions in the order in which `changeAccount` dispatches them. No move is expected for
 * account 1, which is already shown, or for 99, which the client does not own.
 */
const move = (accountId: number) => [changeCurrentAccount({ accountId }), changeAccountShowMessage()];
const strategy = ['close', '/copy/overview/mystrategy'];
const symbol = 'TSLA.nq';

// prettier-ignore
it.each<[PushPayload, Parameters<typeof start>[0], unknown[]]>([
  [{ type: 'chart', symbol, feedId: '5' }, {}, ['close', tesla, '/chart/view?from=watchlists']],
  [{ type: 'chart', symbol: 'A/B', feedId: '0' }, {}, ['close', '/chart/view/A%2FB?from=watchlists']],
  [{ type: 'chart', symbol: 'GONE', feedId: '5' }, {}, ['close', '/chart/view/GONE?from=watchlists']],
  [{ type: 'order_new', symbol: 'GONE', feedId: '5' }, {}, ['close', '/orders/order?from=watchlists&symbol=GONE']],
  [{ type: 'order_new', symbol, feedId: '5' }, {}, ['close', tesla, '/orders/order?from=watchlists']],
  [{ type: 'order_new', symbol }, {}, ['close', '/orders/order?from=watchlists&symbol=TSLA.nq']],
  [{ type: 'wl_view', wlIdHex: 'ab' }, {}, ['close', selectWatchlistOnPush({ wlId: 'ab' }), '/watchlists']],
  [{ type: 'wl_view' }, {}, []],
  [{ type: 'dividends' }, guest, ['close', '/events/list/dividends']],
  [{ type: 'splits' }, {}, ['close', '/events/list/splits']],
  [{ type: 'earnings' }, {}, ['close', '/events/list/earnings']],
  [{ type: 'order', acc: '2', order: '77' }, {}, [loadOrderById(2, '77'), 'close', '/orders/order/77?redirectUrl=%2Fmore']],
  [{ type: 'order', acc: '2', order: '77' }, guest, ['app_current_account=2', loadOrderById(2, '77'), 'close', '/orders/order/77?redirectUrl=%2Fmore']],
  [{ type: 'order', acc: '2' }, {}, []],
  [{ type: 'deal', deal: '8', deal_id: '9' }, {}, [loadDealById({ dealId: '9' }), 'close', '/positions/deal/8?redirectUrl=%2Fmore']],
  [{ type: 'copy_top' }, {}, ['close', '/']],
  [{ type: 'copydeal_open', deal_id: '9' }, {}, [loadDealById({ dealId: '9' }), 'close', '/copy/position/9']],
  [{ type: 'copydeal_closed', deal_id: '9', acc: '2' }, guest, ['app_current_account=2', loadDealById({ dealId: '9' }), 'close', '/copy/position/9']],
  [{ type: 'copy_newsubscription', acc: '3' }, {}, [...move(3), ...strategy]],
  [{ type: 'copy_newsubscription', acc: '1' }, {}, strategy],
  [{ type: 'copy_unsubscribed', acc: '99' }, {}, strategy],
  [{ type: 'copy_unsubscribed', acc: '3' }, guest, ['app_current_account=3', ...strategy]],
  [{ type: 'copy_offer_changed', trader_id: '4' }, {}, ['close', '/copy/trader/4?redirectUrl=%2Fmore']],
  [{ type: 'news', symbol, link: 'l' }, {}, ['close', '/orders/order?tab=news&symbol=TSLA.nq&from=home', 'open l']],
  [{ type: 'news', symbol, link: 'l' }, guest, ['close', '/orders/order?tab=news&symbol=TSLA.nq&link=l&from=home']],
  [{ type: 'news', link: 'l' }, {}, ['close', '/orders/order?tab=news&from=home', 'open l']],
  [{ type: 'deposit' }, {}, [...move(REAL), 'close', '/home', 'open deposit/2']],
  [{ type: 'deposit' }, { current: 3 }, ['close', '/home', 'open deposit/3']],
  [{ type: 'deposit' }, { current: 3, isLK2: true }, ['close', '/home']],
  [{ type: 'deposit' }, { owned: accounts.slice(0, 1) }, ['close', '/home']],
  [{ type: 'deposit' }, { owned: [], current: null }, ['close', '/accounts']],
  [{ type: 'deposit' }, guest, []],
  [{ type: 'app_route', route: '/accounts?x=1' }, {}, ['close', '/accounts?x=1']],
  [{ type: 'third_party', link: 'l' }, {}, ['close', '/', 'open l']],
  [{ type: 'third_party', returnUrl: '/home' }, {}, ['close', '/home']],
  [{ type: 'constructor' }, {}, []],
  [{}, {}, []],
])('follows %j for %j once the connection is ready', async (payload, who, expected) => {
  const { steps, connect } = await start(who);
  // Not awaited yet: `open` cannot finish before `connect` has run, unless it drops the push at
  // once.
  const opening = TestBed.inject(PushRouter).open(payload);
  // A timer turn lets pending promises settle, so a step taken too early would already be in the
  // list.
  await new Promise((next) => setTimeout(next));
  expect(steps).toEqual([]);
  connect();
  await opening;
  expect(steps).toEqual(expected);
});

// Each `open` notes its payload before its first wait, so `splits` is the latest tap by the time
// the connection is ready. The deposit and the chart still load their data, then find themselves
// replaced and stop before closing dialogs or choosing an instrument.
it('ends on the screen of the push that was tapped last, however long the others take', async () => {
  // Account 3 is real already, so the deposit's loading changes no account. From the demo account
  // it would add the two actions of a move, as loading comes before the check for the latest tap.
  const { steps, connect } = await start({ current: 3 });
  const router = TestBed.inject(PushRouter);
  const taps = [{ type: 'deposit' }, { type: 'chart', symbol, feedId: '5' }, { type: 'splits' }];
  const openings = taps.map((push) => router.open(push));
  connect();
  await Promise.all(openings);
  expect(steps).toEqual(['close', '/events/list/splits']);
});
