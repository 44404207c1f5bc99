/*
 * Carries out what a tap on a hub item means. The item's type is looked up in a table of actions,
 * and a type without an entry is opened as a route instead. Either way the click is logged if it
 * has a name, the action starts, the item is put on the navigation stack in the store, and the
 * returned promise settles with the action.
 */
import { Injectable, inject } from '@angular/core';
import { Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { AppRoutes } from '@core/app-routes';
import { ANALYTICS, STATIC_URLS } from '@core/tokens';
import { AccountsFacadeService, MoneyActionType, ProfileHeaderService } from '@features/accounts';
import { BrowserService } from '@shell/browser.service';
import { MemberAreaUrlBuilderService } from '@shell/member-area/member-area-url-builder.service';
import { selectShownAccountId } from '@store/accounts/selectors';
import { updateNavigationStack } from '@store/hub/actions';
import type { HubItem } from '@store/hub/model';
import { LanguageOptionsService } from '@ui/language/language-options.service';

interface HubAction {
  /** Logged before. */
  click?: string;
  /**
   * May return a promise or nothing; itemProceed awaits either.
   */
  run: () => unknown;
}

/** What the items of the hub do. */
@Injectable({ providedIn: 'root' })
export class HubActionsService {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly analytics = inject(ANALYTICS);
  private readonly urls = inject(STATIC_URLS);
  private readonly browser = inject(BrowserService);
  private readonly accounts = inject(AccountsFacadeService);
  private readonly header = inject(ProfileHeaderService);
  private readonly memberArea = inject(MemberAreaUrlBuilderService);
  private readonly languages = inject(LanguageOptionsService);
  /**
   * A signal, so the account is the one shown at the moment of the tap and not the one shown when
   * this service was created.
   */
  private readonly accountId = this.store.selectSignal(selectShownAccountId);

  /** An item that is not named here opens its path. */
  private readonly actions: Partial<Record<string, HubAction>> = {
    deposit: { click: 'deposit_more', run: () => this.header.depositProceed() },
    withdraw: { click: 'withdraw', run: () => this.moveMoney(MoneyActionType.WITHDRAW) },
    transfer: { click: 'transfer', run: () => this.moveMoney(MoneyActionType.TRANSFER) },
    transactions: { click: 'transactions', run: () => this.moveMoney(MoneyActionType.TRANSACTIONS) },
    newacc: { run: () => this.accounts.openRealAccount(AppRoutes.MORE) },
    language: { run: () => this.languages.showLanguageOptions() },
    'member-area-lk': {
      // An entry here wins over the item's own path, as for verification and linechat below, whose
      // items in the hub table carry a path too.
      run: () => this.browser.openAnswer(this.memberArea.generateMemberAreaUrl()),
    },
    verification: {
      run: () =>
        this.browser.openAnswer(this.memberArea.generateProfileVerificationUrl(), (url) =>
          this.browser.openBeside(url),
        ),
    },
    linechat: { click: 'line_chat', run: () => this.browser.openBeside(this.urls.lineChatURL) },
    whatsappchat: { click: 'whatsapp_chat', run: () => this.browser.openBeside(this.urls.whatsappChatURL) },
  };

  /** The item is a recent one as soon as its action has begun: a browser may leave the app for it. */
  readonly itemProceed = async (item: HubItem): Promise<void> => {
    // An arrow field keeps its this when it is handed to a component as a plain function.
    const { click, run } = this.actions[item.itemType] ?? { run: () => this.navigate(item) };
    if (click) void this.analytics.logClick(click);
    // Nothing is awaited before this call, so the action starts within the tap itself. If it
    // throws at once, as navigate does without a path, the item isn't recorded; if its promise
    // rejects later, the item already is, and the caller still gets the error.
    const action = run();
    this.store.dispatch(updateNavigationStack({ item }));
    await action;
  };

  private moveMoney(type: MoneyActionType): Promise<void> {
    // Falls back to 0 while no account is shown.
    return this.accounts.moneyAction(this.accountId() ?? 0, type);
  }

  /**
   * The path is taken from the root. Merging keeps the current query parameters, and pathParams
   * override those of the same name.
   */
  private navigate({ path, pathParams = {} }: HubItem): Promise<boolean> {
    if (!path) throw new Error('Hub item path missed');
    return this.router.navigate([`/${path}`], { queryParams: pathParams, queryParamsHandling: 'merge' });
  }
}
