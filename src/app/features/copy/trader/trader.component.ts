/*
 * Shows the trader whose id stands in the URL. Each change of path or query stores the id and
 * origin, clears the former details and asks for new ones. The answer comes back through the
 * signals of `CopyStoreService`, and the template picks the card, the error or the loader from
 * them. An error wins over details that are still there.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { combineLatest } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { isAbsence } from '@core/errors/command-error';
import { COMMON_ICONS } from '@core/tokens';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import { ConnectionAwareBase } from '@shell/lifecycle/connection-aware';
import { clearTraderDetails, loadFilterFields, loadTraderDetails, updateOrigin } from '@store/copy/actions';
import { NavigateBackComponent } from '@ui/back/navigate-back.component';
import { HeaderComponent } from '@ui/header/header.component';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';
import { ErrorComponent, retrying } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { CopyStoreService } from '../copy-store.service';
import { copyPages } from '../pages/copy-pages';
import { backModel } from './back-model';
import { TraderCardComponent } from './trader-card.component';

/** A trader's page. */
@Component({
  selector: 'kx-trader',
  imports: [
    ErrorComponent,
    HeaderComponent,
    IconButtonComponent,
    LoaderComponent,
    LoggerPopDirective,
    NavigateBackComponent,
    TraderCardComponent,
  ],
  template: `
    @let info = storeService.error() ? undefined : storeService.copyTraderInfo();
    <kx-header kxLoggerPop>
      <div class="flex w-full items-center justify-between">
        <kx-navigate-back [data]="back()" />
        @if (info && info.traderInfo.source !== origins.Subscriptions) {
          @let isFavorite = info.traderInfo.isFavorite;
          <kx-icon-button
            label="tandix.trader.favorite"
            [iconClass]="isFavorite ? 'text-primary' : 'text-light'"
            [icon]="icons.heart"
            [pressed]="isFavorite"
            (click)="
              storeService.favTheTrader(info.traderInfo.traderId, info.investorInfo.accountId, !isFavorite)
            "
          />
        }
      </div>
    </kx-header>
    @if (info) {
      <kx-trader-card
        class="kx-column"
        [actions]="info.actions"
        [alert]="info.alerts[0]"
        [investorInfo]="info.investorInfo"
        [sections]="info.sections"
        [traderInfo]="info.traderInfo"
      />
    } @else if (storeService.error() || !traderId()) {
      <kx-error class="m-auto" [model]="failure()" />
    } @else {
      <kx-loader class="m-auto" />
    }
  `,
  host: { class: 'flex min-h-0 min-w-0 flex-1 flex-col bg-surface' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TraderComponent extends ConnectionAwareBase {
  private readonly route = inject(ActivatedRoute);
  private readonly life = inject(DestroyRef);
  /**
   * Zero until the route is read, and again if the path has no id. An id that is no number gives
   * NaN, which is falsy as well, so both show the failure rather than an endless loader.
   */
  protected readonly traderId = signal(0);
  /**
   * The router's query stream has a value at once, which `requireSync` demands; in return the
   * signal is never undefined.
   */
  private readonly query = toSignal(this.route.queryParams, { requireSync: true });

  protected readonly storeService = inject(CopyStoreService);
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly origins = ArrangementType;
  /**
   * A missing id or an absent trader gets a plain message, since asking again wouldn't help. Other
   * errors get a model that can run the load again.
   */
  protected readonly failure = computed(() =>
    !this.traderId() || isAbsence(this.storeService.error())
      ? { primaryText: 'tandix.trader.gone' }
      : retrying(() => this.onConnectionReady()),
  );
  protected readonly back = computed(() =>
    backModel(`/${AppRoutes.COPY_TRADER}/${this.traderId()}`, this.query()),
  );

  override ngOnInit(): void {
    super.ngOnInit();
    // Both streams emit on subscription, so the first load starts here. If one navigation changes
    // path and query together, this runs twice, first with one old value; the second run clears
    // and loads again.
    combineLatest([this.route.paramMap, this.route.queryParamMap])
      .pipe(takeUntilDestroyed(this.life))
      .subscribe(([path, query]) => {
        // Set before the load, as `onConnectionReady` reads the id from this signal.
        this.traderId.set(Number(path.get('id')));
        // first: the request takes its origin from the store
        this.store.dispatch(updateOrigin({ origin: copyPages.get(query.get('origin') ?? '')?.origin }));
        // Clearing comes before loading, so that the former trader's card doesn't stay up under
        // the new id.
        this.onPause();
        this.onConnectionReady();
      });
  }

  /**
   * Serves new connections, route changes and retries alike. Without a usable id it asks for
   * nothing, which also covers a call before the route is read.
   */
  protected override onConnectionReady(): void {
    const traderId = this.traderId();
    if (!traderId) return;
    this.store.dispatch(loadFilterFields());
    this.store.dispatch(loadTraderDetails({ traderId }));
  }

  protected override onPause(): void {
    this.store.dispatch(clearTraderDetails());
  }
}
