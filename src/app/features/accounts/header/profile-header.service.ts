/*
 * Provides the header's streams and carries out deposits. Each request passes through `deposits`
 * into `deposit`, which waits for an account, then starts the money action or opens the accounts
 * page, and at last dismisses the dialog that was on top at the time of the request. The service
 * lives in the root injector, so the header and other callers share one such queue.
 */
import { DOCUMENT, Injectable, Injector, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import {
  type Observable,
  Subject,
  combineLatest,
  delay,
  filter,
  from,
  map,
  switchMap,
  tap,
  throttleTime,
  withLatestFrom,
} from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { logFailure } from '@core/errors/end-on-failure';
import { PHONE } from '@core/phone';
import { injectIsRestrictedOrigin } from '@core/restricted-origin';
import { CoreStoreService } from '@core/state/core-store.service';
import { LOGGER } from '@core/tokens';
import { accountOnce } from '@store/accounts/account-once';
import {
  selectCurrentAccount,
  selectCurrentAccountId,
  selectCurrentAccountLiveStats,
  selectShownAccountId,
} from '@store/accounts/selectors';
import { loadPositions } from '@store/positions/actions';
import { selectUserProfile } from '@store/user/selectors';
import { injectWhileAwaited } from '@ui/actions/path-watch';
import { topModal } from '@ui/modal/top-modal';
import { MoneyActionType } from '../account-types';
import { type UserProfileCardData, profileCardOf } from './profile-card';

/**
 * The first figure passes at once, then at most one per interval, the latest.
 */
const REDRAW_MS = 300;
/** By then the phone's browser covers the app. */
const BROWSER_OPENS_MS = 3000;

/** What the header shows, and the deposit that it and the banners ask for. */
@Injectable({ providedIn: 'root' })
export class ProfileHeaderService {
  private readonly store = inject(Store);
  private readonly injector = inject(Injector);
  private readonly router = inject(Router);
  private readonly page = inject(DOCUMENT);
  private readonly phone = inject(PHONE);
  private readonly logger = inject(LOGGER);
  private readonly translations = inject(TranslateService);
  private readonly whileAwaited = injectWhileAwaited();
  /**
   * With `switchMap` behind it, a new request drops the result of one still under way.
   */
  private readonly deposits = new Subject<void>();

  /**
   * Settled once, when the service is created.
   */
  readonly isRegAvailable = !injectIsRestrictedOrigin();
  readonly connectionReady$ = inject(CoreStoreService).isReady$;
  readonly sessionInfo$ = inject(CoreStoreService).sessionIdentityInfo$;
  /**
   * Silent while there is no account, so subscribers need no null check.
   */
  readonly currentAccount$ = this.store.select(selectCurrentAccount).pipe(filter(Boolean));

  /**
   * Emits once both the profile and the translated second line are there. That line depends on the
   * kind of session, and `stream` repeats it in the new language when the language changes.
   */
  readonly userProfile$: Observable<UserProfileCardData> = combineLatest([
    this.store.select(selectUserProfile).pipe(filter(Boolean)),
    this.sessionInfo$.pipe(
      switchMap(({ isLK2 }) =>
        this.translations.stream(isLK2 ? 'lk2.live-account-section' : 'memberArea.link'),
      ),
    ),
  ]).pipe(map(([profile, secondaryInfo]) => profileCardOf(profile, secondaryInfo)));

  /** Begins anew with every account, so that no figure of the former one is held back. */
  readonly stat$ = this.store
    .select(selectCurrentAccountId)
    .pipe(
      switchMap(() =>
        this.store
          .select(selectCurrentAccountLiveStats)
          .pipe(throttleTime(REDRAW_MS, undefined, { trailing: true })),
      ),
    );

  /**
   * An error that reached this subscription would end it, and later requests would go unheard.
   */
  constructor() {
    this.deposits
      .pipe(
        switchMap(() => this.deposit()),
        takeUntilDestroyed(),
      )
      .subscribe();
  }

  /**
   * Tells the caller nothing of the outcome. `deposit` starts within this very call, so the
   * topmost dialog is noted before the caller can open or close another.
   */
  depositProceed(): void {
    this.deposits.next();
  }

  loadPositions(accountId: number): void {
    this.store.dispatch(loadPositions({ accountId }));
  }

  private deposit(): Observable<unknown> {
    // what lies on top later may be the deposit's own dialog
    const askedFrom = topModal(this.page);
    // Waits for an account to learn whether there is one, but takes the id from the shown account:
    // during a move from 1 to 3 the deposit goes to 3. If either is lacking, the accounts page
    // opens instead. The dismissal follows an emission, so after navigation it comes at once and
    // after `depositTo` only when that emits.
    return accountOnce(this.store).pipe(
      this.whileAwaited(),
      // the client may be moving to another one
      withLatestFrom(this.store.select(selectShownAccountId)),
      switchMap(([account, id]) =>
        account && id ? this.depositTo(id) : this.router.navigate([AppRoutes.ACCOUNTS]),
      ),
      tap(() => void askedFrom?.dismiss()),
      logFailure(this.logger),
    );
  }

  /** Tells when the dialog that asked for it has served its purpose; in a browser never. */
  private depositTo(accountId: number): Observable<unknown> {
    this.loadPositions(accountId);
    // The facade is loaded on demand, which keeps it out of the first load, and is therefore
    // fetched through the injector instead of `inject`. On a phone the result is passed on 3
    // seconds late; in a browser the filter swallows it, so the dialog stays.
    return from(import('../accounts-facade.service')).pipe(
      switchMap(({ AccountsFacadeService }) =>
        this.injector.get(AccountsFacadeService).moneyAction(accountId, MoneyActionType.DEPOSIT),
      ),
      filter(() => this.phone.isNative),
      delay(BROWSER_OPENS_MS),
    );
  }
}
