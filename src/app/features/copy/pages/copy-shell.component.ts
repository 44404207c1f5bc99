/*
 * Frames the copy trading pages with a toolbar, a header and the segment bar, and holds them back
 * until the filter configuration is there. onConnectionReady asks for that configuration; until
 * the store service has it, the router outlet is not rendered and a loader or an error stands in
 * its place. Afterwards an error does not replace the pages, since the template tests the
 * configuration first. Choosing a segment only navigates, and the end of the navigation then moves
 * the selection.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationEnd, Router, RouterOutlet } from '@angular/router';
import { filter, map } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { ANALYTICS } from '@core/tokens';
import { ConnectionAwareBase } from '@shell/lifecycle/connection-aware';
import { clearTraderDetails, loadFilterFields } from '@store/copy/actions';
import { ErrorComponent, retrying } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { ToolbarComponent } from '@ui/tab-bar/toolbar.component';
import { CopyStoreService } from '../copy-store.service';
import { RatingHeaderComponent } from '../rating/rating-header.component';
import { SegmentBarComponent } from '../segment-bar.component';
import { copyPages } from './copy-pages';
import { MainHeaderComponent } from './main-header.component';

@Component({
  selector: 'kx-copy-shell',
  imports: [
    ErrorComponent,
    LoaderComponent,
    MainHeaderComponent,
    RatingHeaderComponent,
    RouterOutlet,
    SegmentBarComponent,
    ToolbarComponent,
  ],
  template: `
    <kx-toolbar class="bg-ground" [route]="paths.COPY">
      @if (storeService.filterConfig()) {
        <div class="shrink-0 border-b border-line bg-surface">
          <div class="kx-column">
            @if (selected() === paths.COPY_RATING) {
              <kx-rating-header />
            } @else {
              <kx-main-header />
            }
            <kx-segment-bar [segments]="segments" [selected]="selected()" (chosen)="select($event)" />
          </div>
        </div>
        <router-outlet />
      } @else if (storeService.error()) {
        <kx-error class="m-auto" [model]="retry" />
      } @else {
        <kx-loader class="m-auto" />
      }
    </kx-toolbar>
  `,
  host: { class: 'flex min-h-0 min-w-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CopyShellComponent extends ConnectionAwareBase {
  private readonly router = inject(Router);
  private readonly route = inject(ActivatedRoute);

  protected readonly storeService = inject(CopyStoreService);
  protected readonly paths = AppRoutes;
  protected readonly retry = retrying(() => this.onConnectionReady());
  /**
   * The label key is built from the path, so each path in copyPages needs a translation under
   * tandix.menu with the same ending.
   */
  protected readonly segments = [...copyPages.keys()].map((value) => ({
    value,
    text: `tandix.menu.${value}`,
  }));
  /**
   * The event only tells when to look; the value itself is read from the route snapshot. The
   * initial value is computed at once, while the fields are set up, so router and route must be
   * injected above.
   */
  protected readonly selected = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationEnd),
      map(() => this.shownPage()),
    ),
    { initialValue: this.shownPage() },
  );

  constructor() {
    super();
    void inject(ANALYTICS).logScreenView('CopyTrades');
  }

  protected override onConnectionReady(): void {
    this.store.dispatch(loadFilterFields());
  }

  protected select(path: string): void {
    // Trader details are cleared before the navigation starts, so the clearing cannot hit anything
    // that the next page loads.
    this.store.dispatch(clearTraderDetails());
    void this.router.navigate([path], { relativeTo: this.route });
  }

  private shownPage(): string {
    // With no child route active, or one without a transition value, the top page counts as shown.
    return this.route.snapshot.firstChild?.data['transition'] ?? AppRoutes.COPY_TOP;
  }
}
