/*
 * Assembles the hub page: the recent items and the sections that the present viewer may see. The
 * identity from the store is widened into a viewer, with extra facts for clients, and the page is
 * computed from that viewer, the stored items and the section table. Until the viewer is known the
 * page is undefined. Taps go to the actions service.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { combineLatest, filter, map, type Observable, of, switchMap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { AppService } from '@core/app.service';
import { selectIdentity } from '@core/state/selectors';
import { OtpSecretService } from '@core/storage/otp-secret.service';
import { COMMON_ICONS } from '@core/tokens';
import { ProfileHeaderComponent } from '@features/accounts/header';
import { selectAccountOrNone } from '@store/accounts/selectors';
import { selectHubNavigationSet } from '@store/hub/selectors';
import { selectCurrentUser } from '@store/user/selectors';
import { selectHasIncompleteStep } from '@store/verification/selectors';
import { HeaderComponent } from '@ui/header/header.component';
import { ScrollDirective } from '@ui/scroll/scroll.directive';
import { ToolbarComponent } from '@ui/tab-bar/toolbar.component';
import { HubActionsService } from './hub-actions.service';
import { HubSectionFlexComponent, HubSectionInlineComponent } from './hub-section.components';
import { HUB_SECTIONS } from './hub-sections';
import { type HubViewer, visibleRecentItems, visibleSections } from './hub-visibility';

/** The tab "More": the ways to everything else. */
@Component({
  selector: 'kx-hub-main',
  imports: [
    HeaderComponent,
    HubSectionFlexComponent,
    HubSectionInlineComponent,
    ProfileHeaderComponent,
    ScrollDirective,
    ToolbarComponent,
    TranslatePipe,
  ],
  templateUrl: './hub-main.component.html',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HubMainComponent {
  protected readonly route = AppRoutes.MORE;
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly actions = inject(HubActionsService);
  private readonly table = inject(HUB_SECTIONS);
  private readonly store = inject(Store);
  private readonly app = inject(AppService);
  private readonly otpSecret = inject(OtpSecretService);

  private readonly stored = this.store.selectSignal(selectHubNavigationSet);
  /**
   * toSignal subscribes right here, and the store may emit at once, so the services injected above
   * must stay above. With switchMap a new identity drops the facts still being gathered for the
   * former one. A guest needs no further facts and gets a viewer immediately. The jurisdiction is
   * read afresh on each emission, but a change of it alone triggers none.
   */
  private readonly viewer = toSignal(
    this.store.select(selectIdentity).pipe(
      filter(Boolean),
      switchMap(({ isGuest, isLK2 }) =>
        (isGuest ? of({}) : this.clientFacts()).pipe(
          map((facts): HubViewer => ({ isGuest, isLK2, jurisdiction: this.app.getJurisdiction(), ...facts })),
        ),
      ),
    ),
  );

  /**
   * Recomputed when either the viewer or the stored items change, so a recent item disappears as
   * soon as its permissions no longer hold.
   */
  protected readonly page = computed(() => {
    const viewer = this.viewer();
    return (
      viewer && {
        recentItems: visibleRecentItems(this.stored(), viewer),
        sections: visibleSections(this.table, viewer),
      }
    );
  });

  /**
   * combineLatest waits for a first value from each source, so no half-known client is shown. An
   * undefined account is held back, while null passes as the answer that there is none. The secret
   * is looked up once per call, and the other facts keep updating.
   */
  private clientFacts(): Observable<Partial<HubViewer>> {
    return combineLatest({
      // a store that fails has no code to show
      hasOtpSecret: this.otpSecret.has().catch(() => false),
      account: this.store.select(selectAccountOrNone).pipe(filter((account) => account !== undefined)),
      country: this.store.select(selectCurrentUser).pipe(
        filter(Boolean),
        map(({ addressCountry }) => addressCountry),
      ),
      hasIncompleteStep: this.store.select(selectHasIncompleteStep),
    });
  }
}
