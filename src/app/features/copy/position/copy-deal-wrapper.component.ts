/*
 * Shows a copied position together with the trader it was copied from, each arriving on its own
 * path. The base class supplies the position as dia; the trader's id is derived from it, and a
 * change of that id starts a look-up that feeds traderInfo, so the card can appear before the
 * trader is known. The template loops over a single deal, tracked by its id, so that another deal
 * gets a fresh card. A load error takes the whole page only while there is no position to show.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { EMPTY, forkJoin, map, repeat, startWith, switchMap, take } from 'rxjs';
import { toLog } from '@core/errors/end-on-failure';
import { LOGGER } from '@core/tokens';
import { DealWrapperBase } from '@features/trading';
import { sendAgain } from '@store/effects';
import type { DealModel } from '@store/positions/deal-model';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { PageComponent } from '@ui/page/page.component';
import { ErrorComponent } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { NotificationComponent } from '@ui/status/notification.component';
import { CopyActionService } from '../copy-action.service';
import { CopyDealComponent, type CopiedTrader, hasLevel } from './copy-deal.component';

/** A position that was copied from a trader. */
@Component({
  selector: 'kx-copy-deal-wrapper',
  imports: [
    CopyDealComponent,
    ErrorComponent,
    LoaderComponent,
    LocationBackComponent,
    NotificationComponent,
    PageComponent,
  ],
  template: `
    <kx-page plain>
      <kx-location-back back />
      @if (dia(); as shown) {
        @if (loadError()) {
          <kx-notification class="-mt-4 mb-4" [notification]="loadNotice" />
        }
        @for (deal of [shown.deal]; track deal.id) {
          <kx-copy-deal
            class="-mt-4"
            [deal]="deal"
            [instrument]="shown.instrument"
            [traderInfo]="traderInfo()"
          />
        }
      } @else if (loadError()) {
        <kx-error class="m-auto" [model]="loadFailure()" />
      } @else {
        <kx-loader class="m-auto" />
      }
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CopyDealWrapperComponent extends DealWrapperBase {
  private readonly copyActionService = inject(CopyActionService);
  private readonly logger = inject(LOGGER);
  /**
   * The result is a plain number or null, so an update of the position that keeps the trader does
   * not notify, and the trader is not looked up again.
   */
  private readonly traderId = computed(() => {
    const deal = this.dia()?.deal;
    return deal?.isTandix ? deal.signalTraderId : null;
  });

  /**
   * startWith clears the former trader as soon as the id changes. Without an id that undefined is
   * also the last value, since EMPTY adds nothing.
   */
  protected readonly traderInfo = toSignal(
    toObservable(this.traderId).pipe(
      switchMap((traderId) => (traderId ? this.lookUp(traderId) : EMPTY).pipe(startWith(undefined))),
    ),
  );

  protected isProtectedOnEntry(deal: DealModel): boolean {
    return !hasLevel(deal);
  }

  /** Asks again when the line took the answers along, and some seconds after a refusal. */
  private lookUp(traderId: number) {
    // forkJoin gives one pair when both requests have completed. If either completes without a
    // value, it ends empty and repeat asks for both again. take(1) stops that at the first pair;
    // without it the requests would go on after a good answer.
    return forkJoin([
      this.copyActionService.getTraderClientDetails(traderId),
      this.copyActionService.getTraderAccountDetails(traderId),
    ]).pipe(
      repeat(),
      take(1),
      map(([{ userpicUrl, userpicSeed }, { strategy }]): CopiedTrader => ({
        traderId,
        name: strategy,
        userpicUrl,
        userHash: userpicSeed,
      })),
      sendAgain(toLog(this.logger)),
    );
  }
}
