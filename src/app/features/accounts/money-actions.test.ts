/*
 * Follows deposits and withdrawals through the real facade and header service, with the store,
 * router and phone replaced. `client` sets up the accounts and returns a log in which dispatched
 * actions and navigations appear in the order they happen; the tests compare that log. The header
 * tests add fake timers, as dismissal and redrawing depend on time.
 */
import { TestBed } from '@angular/core/testing';
import { Router } from '@angular/router';
import { MockStore, provideMockStore } from '@ngrx/store/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { NEVER, of } from 'rxjs';
import { PHONE } from '@core/phone';
import { IS_LK2_SESSION } from '@core/state/core-store.service';
import { selectIdentity } from '@core/state/selectors';
import { LOGGER, RESTRICTED_ORIGIN } from '@core/tokens';
import { AccountType } from '@sdk/accounts/account';
import { BrowserService } from '@shell/browser.service';
import { MemberAreaUrlBuilderService } from '@shell/member-area/member-area-url-builder.service';
import {
  selectAccountOrNone,
  selectCurrentAccount,
  selectCurrentAccountId,
  selectCurrentAccountLiveStats,
  selectShownAccountId,
} from '@store/accounts/selectors';
import { AccountStatModel } from '@store/accounts/model';
import { selectIdentityNotVerified } from '@store/verification/selectors';
import { type AccountListItem, selectAccountList } from './account-list';
import { MoneyActionType } from './account-types';
import { AccountsFacadeService } from './accounts-facade.service';
import { ProfileHeaderService } from './header';

const { AT_DEMO_CFD: demo, AT_REAL_CFD: real } = AccountType;

/** A verified client of the personal area on a phone, whose first account is the current one. */
function client(types: AccountType[], restrictedOrigin = '') {
  const done: string[] = [];
  // Ids follow the position: [demo, real, real] gives demo 1 and real 2 and 3, with 1 selected.
  const accounts = types.map((type, index) => ({ id: index + 1, type, selected: index === 0 }));
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      provideMockStore({
        initialState: { transactionState: {} },
        selectors: [
          { selector: selectAccountList, value: accounts },
          { selector: selectCurrentAccount, value: accounts[0] },
          { selector: selectAccountOrNone, value: accounts[0] },
          { selector: selectCurrentAccountId, value: 1 },
          { selector: selectShownAccountId, value: 1 },
          { selector: selectIdentityNotVerified, value: false },
          { selector: selectIdentity, value: { isGuest: false } },
        ],
      }),
      { provide: IS_LK2_SESSION, useValue: of(true) },
      { provide: PHONE, useValue: { isNative: true } },
      { provide: LOGGER, useValue: console },
      { provide: BrowserService, useValue: {} },
      { provide: RESTRICTED_ORIGIN, useValue: restrictedOrigin },
      { provide: MemberAreaUrlBuilderService, useValue: { generateDepositUrl: () => NEVER } },
      {
        provide: Router,
        useValue: { url: '/', events: NEVER, navigate: async (path: string[]) => done.push(path.join('/')) },
      },
    ],
  });
  // An action is logged as its type, followed by the account id if it carries one; `trim` removes
  // the blank where it does not.
  TestBed.inject(MockStore).scannedActions$.subscribe(
    ({ type, accountId }: { type: string; accountId?: number }) =>
      done.push(`${type} ${accountId ?? ''}`.trim()),
  );
  // Drops what the setup itself may have logged. The array is emptied, not replaced, because the
  // subscription and the router keep writing to this one.
  done.length = 0;
  return done;
}

// Mocked results are kept on the selectors themselves, which the tests share, and fake timers are
// global too, so both are put back.
afterEach(() => {
  TestBed.inject(MockStore).resetSelectors();
  vi.useRealTimers();
});

// Each case asks for account 3, but the expected logs show that this id does not decide: a current
// real account stays, otherwise the first real one is taken, which is 2 in the second case. With a
// demo account alone the log stays empty, so not even a navigation happens.
it.each([
  ['the current real account', [real, real], ['accounts/transactions/withdraw']],
  [
    'the first real account',
    [demo, real, real],
    [
      '[lk2] reset transaction',
      '[Accounts] change Current Account 2',
      '[Account] show message when changing account',
      'accounts/transactions/withdraw',
    ],
  ],
  ['nowhere without a real account', [demo], []],
])('a withdrawal in the personal area starts from %s', async (_, types, expected) => {
  const done = client(types);
  await TestBed.inject(AccountsFacadeService).moneyAction(3, MoneyActionType.WITHDRAW);
  expect(done).toEqual(expected);
});

// The current account is 1 while the shown one is 3. If 3 is real, no switch follows, although 1
// is a demo account; if 3 is a demo one, the client is switched to 1, the first real account.
it.each([
  ['a real one', [demo, real, real], []],
  [
    'a demo one',
    [real, real, demo],
    ['[Accounts] change Current Account 1', '[Account] show message when changing account'],
  ],
])('a deposit goes by the account that the client is moving to: %s', async (_, types, switches) => {
  const done = client(types);
  TestBed.inject(MockStore).overrideSelector(selectShownAccountId, 3);
  await TestBed.inject(AccountsFacadeService).moneyAction(3, MoneyActionType.DEPOSIT);
  // Compares the end of the log only, so an earlier entry may precede a switch. Where no switch is
  // expected, the slice must hold the navigation alone.
  expect(done.slice(-3)).toEqual([...switches, 'accounts/transactions/deposit']);
});

it('a deposit from the demo account passes a disabled real one over', async () => {
  const done = client([demo, real, real]);
  // Account 2 is the first real one but has status 0, so the switch has to go to 3. Only the list
  // is replaced; the current account is still the demo one.
  const accounts = [
    { id: 1, type: demo, status: 1 },
    { id: 2, type: real, status: 0 },
    { id: 3, type: real, status: 1 },
  ];
  TestBed.inject(MockStore).overrideSelector(selectAccountList, accounts as AccountListItem[]);
  await TestBed.inject(AccountsFacadeService).moneyAction(1, MoneyActionType.DEPOSIT);
  expect(done).toContain('[Accounts] change Current Account 3');
});

describe('the header', () => {
  // Puts an `ion-modal` with a mocked `dismiss` into the document, where the service can find it,
  // and returns that mock. It is removed when the test ends, so that the next one does not find it
  // on top.
  function openModal() {
    const modal = Object.assign(document.createElement('ion-modal'), { dismiss: vi.fn() });
    document.body.append(modal);
    onTestFinished(() => modal.remove());
    return modal.dismiss;
  }

  it.each([true, false])(
    'closes only the dialog that asked for the deposit (one did: %s)',
    async (isAsked) => {
      const done = client([real]);
      // Must come before the request, or the delay before the dismissal would run on the real
      // clock.
      vi.useFakeTimers();
      // Without an asking dialog this is a mock that belongs to nothing, so the same checks expect
      // no call.
      const asking = isAsked ? openModal() : vi.fn();
      TestBed.inject(ProfileHeaderService).depositProceed();
      // loads a part of the app, which takes a while on a busy machine
      await vi.waitFor(() => expect(done).toContain('accounts/transactions/deposit'), 20_000);
      // Opened after the request, in the place of the deposit's own dialog. It is now the topmost
      // one and must nevertheless stay open.
      const amount = openModal();
      expect(asking).not.toHaveBeenCalled();
      // As long as the service's delay for the browser to open. The phone is native here, so the
      // delayed result does arrive.
      await vi.advanceTimersByTimeAsync(3000);
      // The asking dialog is dismissed once if there was one, the later dialog in neither case.
      expect([asking.mock.calls.length, amount.mock.calls.length]).toEqual([Number(isAsked), 0]);
    },
    30_000,
  );

  it('follows prices every 300 ms, and another account at once', () => {
    client([real]);
    vi.useFakeTimers();
    const store = TestBed.inject(MockStore);
    // A new object each time, since `select` holds back a value identical to the last.
    const tick = () => {
      store.overrideSelector(selectCurrentAccountLiveStats, new AccountStatModel({}));
      store.refreshState();
    };
    // Gives the selector a mocked figure before the stream subscribes.
    tick();
    const drawn = vi.fn();
    TestBed.inject(ProfileHeaderService).stat$.subscribe(drawn);
    for (let time = 0; time < 1000; time += 10) {
      tick();
      vi.advanceTimersByTime(10);
    }
    // Draws at 0, 300, 600 and 900 ms; the next would be due at 1200, after the loop has ended.
    expect(drawn).toHaveBeenCalledTimes(4);

    // No timer is advanced after this, so the null can arrive only if the new account starts a
    // throttle of its own.
    store.overrideSelector(selectCurrentAccountId, 2);
    store.overrideSelector(selectCurrentAccountLiveStats, null);
    store.refreshState();
    expect(drawn).toHaveBeenLastCalledWith(null);
  });

  // Registration is withheld only where the restricted origin is the page's own host name; an
  // empty or different one changes nothing.
  it.each([
    ['', true],
    ['elsewhere.example', true],
    [location.hostname, false],
  ])('offers registration where "%s" is restricted: %s', (origin, isOffered) => {
    client([real], origin);
    expect(TestBed.inject(ProfileHeaderService).isRegAvailable).toBe(isOffered);
  });
});
