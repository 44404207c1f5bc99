/*
 * Draws one trader's card from its inputs and turns what the client does there into store actions,
 * navigation and calls to the subscription and offer services. The chosen tab and time filter live
 * in the store, so they can hold a choice made before this card opened; `onConnectionReady` checks
 * the tab against the menu first. A change of tab or time is dispatched and then read back by
 * `loadDeals`, which makes the request. Edits pass through `follow`, which reloads the trader or
 * the strategy only after something was saved.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { Router } from '@angular/router';
import { AppRoutes } from '@core/app-routes';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import { SectionTransition } from '@sdk/arrangement/home-sections';
import type { ProviderCardSection } from '@sdk/arrangement/provider-card';
import { ConnectionAwareBase } from '@shell/lifecycle/connection-aware';
import * as Copy from '@store/copy/actions';
import {
  type TandixBlockReason,
  type TandixSubscriptionAction,
  type TraderInfo,
  type TraderInvestorInfo,
  TraderTab,
} from '@store/copy/model';
import { selectCopyTraderFilter, selectCopyTraderSegment, selectSegmentDeals } from '@store/copy/selectors';
import { ChipsFilterComponent } from '@ui/chips-filter/chips-filter.component';
import { DealListComponent } from '@ui/deal-list/deal-list.component';
import { ListStateComponent } from '@ui/lists/list-state.component';
import { ScrollToDirective } from '@ui/scroll/scroll-to.directive';
import { ScrollDirective } from '@ui/scroll/scroll.directive';
import { type NotificationModel, NotificationComponent } from '@ui/status/notification.component';
import { APPLICABLE_ACCOUNTS, ApplicableAccountsService } from '../applicable-accounts.service';
import { CopyStoreService } from '../copy-store.service';
import { SubscriptionFlows } from '../following/subscription-flows.service';
import { TraderActionsComponent } from '../following/trader-actions.component';
import { OfferFlows } from '../offers/offer-flows.service';
import { SegmentBarComponent } from '../segment-bar.component';
import { CardSectionComponent } from './card-section.component';
import { timeBounds, dealRequest } from './deal-requests';
import { LevelComponent } from './level.component';
import { TraderAlertComponent } from './trader-alert.component';
import { TraderProfileComponent } from './trader-profile.component';

/**
 * With a string pattern `replace` drops only the first hyphen: "a-b" gives the text key "ab", but
 * "a-b-c" would give "ab-c".
 */
const segmentOf = (value: TraderTab) => ({ value, text: `tandix.trader.menu.${value.replace('-', '')}` });
const traderMenu = [TraderTab.OVERVIEW, TraderTab.TRADEHISTORY].map(segmentOf);
const followerMenu = [TraderTab.OVERVIEW, TraderTab.COPYPOSITIONS, TraderTab.COPYHISTORY].map(segmentOf);

/** All about one trader. Without an investor it is the client's own strategy. */
@Component({
  selector: 'kx-trader-card',
  imports: [
    CardSectionComponent,
    ChipsFilterComponent,
    DealListComponent,
    LevelComponent,
    ListStateComponent,
    NotificationComponent,
    ScrollDirective,
    ScrollToDirective,
    SegmentBarComponent,
    TraderActionsComponent,
    TraderAlertComponent,
    TraderProfileComponent,
  ],
  providers: [
    {
      provide: APPLICABLE_ACCOUNTS,
      // Angular evaluates the default parameter while it runs the factory, where `inject` is
      // allowed. By the time `getApplicableAccounts` is called that is over, so the service has to
      // be caught here.
      useFactory: (accounts = inject(ApplicableAccountsService)) => ({
        getApplicableAccounts: (traderId: number) => accounts.getSubscriptionApplicableAccounts(traderId),
      }),
    },
  ],
  templateUrl: './trader-card.component.html',
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TraderCardComponent extends ConnectionAwareBase {
  readonly traderInfo = input.required<TraderInfo>();
  readonly sections = input.required<readonly ProviderCardSection[]>();
  readonly investorInfo = input<TraderInvestorInfo>();
  readonly alert = input<TandixBlockReason>();
  readonly actions = input<readonly TandixSubscriptionAction[]>([]);

  private readonly router = inject(Router);
  private readonly storeService = inject(CopyStoreService);
  private readonly offers = inject(OfferFlows);
  private readonly subscriptions = inject(SubscriptionFlows);
  private readonly timeFilter = this.store.selectSignal(selectCopyTraderFilter);

  protected readonly tabs = TraderTab;
  protected readonly segment = this.store.selectSignal(selectCopyTraderSegment);
  protected readonly deals = this.store.selectSignal(selectSegmentDeals);
  protected readonly notification = signal<NotificationModel | undefined>(undefined);
  protected readonly isOwn = computed(() => !this.investorInfo());
  protected readonly isSubscription = computed(
    () => this.traderInfo().source === ArrangementType.Subscriptions,
  );
  protected readonly menu = computed(() => (this.isSubscription() ? followerMenu : traderMenu));
  /**
   * The ids are keys of the map in which `loadDeals` looks the filter up, so each chip finds its
   * bound there. The clock is no signal: the list is computed again only when the filter changes.
   */
  protected readonly chips = computed(() =>
    [...timeBounds(Date.now()).keys()].map((id) => ({
      id,
      text: id,
      static: true,
      selected: id === this.timeFilter(),
    })),
  );

  /**
   * The stored tab may be missing from this card's menu: with TRADEHISTORY in the store, a
   * subscription, whose menu lacks it, falls back to OVERVIEW. `selectSegment` loads too, so
   * either branch loads once.
   */
  protected override onConnectionReady(): void {
    if (this.menu().some(({ value }) => value === this.segment())) this.loadDeals();
    else this.selectSegment(TraderTab.OVERVIEW);
  }

  /**
   * The dispatch has to come first, as `loadDeals` takes the tab from the store and would
   * otherwise ask for the deals of the previous one.
   */
  protected selectSegment(segment: TraderTab): void {
    this.store.dispatch(Copy.setTraderSegment({ segment }));
    this.loadDeals();
  }

  /**
   * Same order as in `selectSegment`, for the same reason. A filter that `timeBounds` doesn't know
   * is not refused; it loads from time 0.
   */
  protected selectTime(filter: string): void {
    this.store.dispatch(Copy.setDealFilter({ filter }));
    this.loadDeals();
  }

  /**
   * An arrow function in a field, so that `this` holds when it is handed on as a value. The
   * client's own strategy and a followed trader keep their periods through different actions.
   */
  protected readonly changePeriod = ({ name }: ProviderCardSection, period: string): void => {
    const update = this.isOwn() ? Copy.updateProviderPeriod : Copy.updateTraderPeriod;
    this.store.dispatch(update({ traderId: this.traderInfo().traderId, sectionName: name ?? '', period }));
  };

  protected readonly reloadFor = (accountId: number): void =>
    this.subscriptions.reload(this.traderInfo().traderId, accountId);

  /**
   * The back text depends on ownership before the tab: an own strategy gets
   * "tandix.menu.mystrategy" on each tab, and only for others does TRADEHISTORY differ from the
   * rest.
   */
  protected openDeal(id: string | null): void {
    const traderText =
      this.segment() === TraderTab.TRADEHISTORY ? 'tandix.rating.details' : 'tandix.back.subscriptions';
    const fromText = this.isOwn() ? 'tandix.menu.mystrategy' : traderText;
    void this.router.navigate([`/${AppRoutes.COPY_DEAL}`, id], { queryParams: { fromText } });
  }

  /** In the overview, where notices stand. */
  protected showFailure(text: string): void {
    // The message is finished text and no translation key, so it travels as a parameter of one.
    this.notification.set({ severity: 'error', text: 'utils.verbatim', textParams: { text } });
    // Already in the overview, a switch would only dispatch and load again for nothing.
    if (this.segment() !== TraderTab.OVERVIEW) this.selectSegment(TraderTab.OVERVIEW);
  }

  /**
   * Transitions not named here, null included, go on to `editOffer` and end without effect if it
   * doesn't know them either. The investor is read before the first await, so the reload concerns
   * the account with which the edit began.
   */
  protected readonly follow = async (transition: SectionTransition | null): Promise<void> => {
    const investor = this.investorInfo();
    if (transition === SectionTransition.ViewTraderDetails) {
      // Empty commands keep the path, and null under "merge" removes one parameter:
      // /copy/trader/7?from=rating&origin=rating becomes /copy/trader/7?from=rating.
      // `TraderComponent` listens to the query and loads the trader anew.
      await this.router.navigate([], { queryParams: { origin: null }, queryParamsHandling: 'merge' });
    } else if (transition === SectionTransition.EditCopyTradeSubscription) {
      if (investor) await this.subscriptions.edit(this.traderInfo().traderId, investor);
    } else {
      // `saved` ends up undefined in three cases: the transition is no offer edit, the edit
      // resolves without a number, or it fails. In the last the handler shows the error, and its
      // own undefined result becomes the value.
      const saved = await this.editOffer(transition)?.catch(() =>
        this.notification.set({ severity: 'error', text: 'error.lk.errors/global_error' }),
      );
      if (!saved) return;
      if (investor) this.reloadFor(investor.accountId);
      else this.storeService.reloadStrategy(saved);
    }
  };

  /**
   * A bare undefined, not a promise of it, says that the transition is no offer edit; the `?.` in
   * `follow` counts on that.
   */
  private editOffer(transition: SectionTransition | null): Promise<number | undefined> | undefined {
    const trader = this.traderInfo();
    switch (transition) {
      case SectionTransition.EditCopyTraderOfferDetails:
        return this.offers.editDetails(trader);
      case SectionTransition.EditCopyTraderOfferPrimaryConditions:
        return this.offers.editPrimaryConditions(trader.traderId);
      case SectionTransition.EditCopyTraderOfferSecondaryConditions:
        return this.offers.editSecondaryConditions(trader.traderId);
      default:
        return undefined;
    }
  }

  private loadDeals(): void {
    // the card may stay open over midnight
    const since = timeBounds(Date.now()).get(this.timeFilter()) ?? 0;
    // For an own strategy the account is undefined. `since` is in milliseconds, and 0 reaches back
    // to 1970.
    const req = dealRequest(
      this.segment(),
      this.traderInfo().traderId,
      this.investorInfo()?.accountId,
      since,
    );
    if (req) this.store.dispatch(Copy.loadTraderDeals({ req }));
  }
}
