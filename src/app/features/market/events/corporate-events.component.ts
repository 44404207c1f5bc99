/*
 * The frame around the calendar's list: it switches between the kinds and clears filters.
 * Switching is plain navigation, and the list behind the new route then tells the store which kind
 * is shown. Clearing works on the store directly and has to be followed by a reload, since nothing
 * else here would fill the list again.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Router, RouterOutlet } from '@angular/router';
import { IonSegment } from '@ionic/angular/ion-segment';
import { IonSegmentButton } from '@ionic/angular/ion-segment-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import { ANALYTICS } from '@core/tokens';
import { ChipsFilterComponent } from '@ui/chips-filter/chips-filter.component';
import { ToolbarComponent } from '@ui/tab-bar/toolbar.component';
import { CorporateEventsHeaderComponent } from './corporate-events-header.component';
import { CorporateEventsStoreService } from './corporate-events-store.service';
import { FilterOrderPipe } from './filter/filter-order.pipe';
import { shownKinds } from './kinds';

/** The calendar of dividends, splits and earnings: what stands around the list of one kind. */
@Component({
  selector: 'kx-corporate-events',
  imports: [
    ChipsFilterComponent,
    CorporateEventsHeaderComponent,
    FilterOrderPipe,
    IonSegment,
    IonSegmentButton,
    RouterOutlet,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './corporate-events.component.html',
  host: { class: 'ion-page bg-surface' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CorporateEventsComponent {
  protected readonly route = AppRoutes.CORPORATE_EVENTS;
  protected readonly kinds = shownKinds;
  protected readonly storeService = inject(CorporateEventsStoreService);
  private readonly router = inject(Router);

  constructor() {
    // Logged once for each time the frame is created; moving between kinds replaces just the inner
    // route and logs nothing. The result isn't waited for.
    void inject(ANALYTICS).logScreenView('Corporate Events');
  }

  /**
   * The kind becomes the last part of the path, so it has to be one of the shown kinds, for which
   * the routes are made.
   */
  protected showKind(kind: unknown): void {
    void this.router.navigate([`/${AppRoutes.CORPORATE_EVENTS_LIST}`, kind]);
  }

  protected clear(entry: { id: string }): void {
    this.storeService.removeFilters([entry]);
    this.storeService.reloadCorporateEvents();
  }

  protected clearAll(): void {
    this.storeService.removeAllFilters();
    this.storeService.reloadCorporateEvents();
  }
}
