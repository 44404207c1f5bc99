/*
 * Carries out what a tap on a home section asks for: navigation, a chat opened beside the app, a
 * deposit, or the clearing of the search history. Banner-like actions go through `run`, which logs
 * the click and looks the target up in a table. Choosing a watchlist and opening a chart need data
 * from the tapped item, so they have methods of their own.
 */
import { Injectable, inject } from '@angular/core';
import { type Params, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { AppRoutes } from '@core/app-routes';
import type { InstanceId } from '@core/codec/instance-ids';
import { ANALYTICS, STATIC_URLS } from '@core/tokens';
import { ProfileHeaderService } from '@features/accounts/header';
import type { SectionInstrument } from '@sdk/arrangement/home-sections';
import { BrowserService } from '@shell/browser.service';
import { clearSearchHistory } from '@store/search/actions';
import { selectWatchlistId } from '@store/watchlists/actions';
import { openInstrument } from '../../instrument/open-instrument';
import type { HomeAction, HomeTarget } from './banners';

/** What the taps on the home screen's sections do. */
@Injectable({ providedIn: 'root' })
export class HomeActionsService {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly analytics = inject(ANALYTICS);
  private readonly urls = inject(STATIC_URLS);
  private readonly browser = inject(BrowserService);
  private readonly header = inject(ProfileHeaderService);

  /**
   * Functions and not ready values, so that whether registration is available is asked at the tap.
   * When it is not, `register` does nothing.
   */
  private readonly targets: Record<HomeTarget, () => unknown> = {
    register: () => this.header.isRegAvailable && this.open(AppRoutes.REGISTER),
    deposit: () => this.header.depositProceed(),
    ticket: () => this.open(AppRoutes.ORDER),
    realAccount: () =>
      this.open(`${AppRoutes.ACCOUNTS}/${AppRoutes.ACCOUNTS_NEW_REAL}`, { accountTypeDisabled: true }),
    tutorial: () => this.open(AppRoutes.TUTORIALS),
    seminar: () => this.open(AppRoutes.SEMINAR),
    line: () => this.browser.openBeside(this.urls.lineChatURL),
    whatsApp: () => this.browser.openBeside(this.urls.whatsappChatURL),
    // Bypasses `open`, so this route gets no `from` in its query.
    dividends: () => this.router.navigate([`/${AppRoutes.CORPORATE_EVENTS_LIST}`, AppRoutes.DIVIDENDS]),
    recentCleared: () => this.store.dispatch(clearSearchHistory()),
  };

  /** Without an action the server has asked for something that this screen does not do. */
  async run(action: HomeAction | undefined): Promise<void> {
    if (!action) return;
    // Not awaited, so a slow log does not hold up the action.
    if (action.click) void this.analytics.logClick(action.click);
    await this.targets[action.target]();
  }

  /**
   * The choice is dispatched before the navigation, so it is already made when the watchlists
   * open.
   */
  wlSelect(id: InstanceId): void {
    this.store.dispatch(selectWatchlistId({ wlId: id.toHexString() }));
    void this.router.navigate([`/${AppRoutes.WATCHLISTS}`]);
  }

  openChart({ symbol, feedId }: SectionInstrument): void {
    // An empty symbol opens nothing. The feed is compared with null, since 0 would be falsy too.
    if (symbol && feedId !== null)
      void openInstrument({ symbol, feedId }, this.store, this.router, AppRoutes.HOME);
  }

  /**
   * Tells the target screen that the client came from home. Extra parameters are spread afterwards
   * and would replace `from` if they named it.
   */
  private open(path: string, query?: Params): Promise<boolean> {
    return this.router.navigate([`/${path}`], { queryParams: { from: AppRoutes.HOME, ...query } });
  }
}
