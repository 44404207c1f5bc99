import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, Injector, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { defer, filter, switchMap, tap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { ProfileHeaderComponent } from '@features/accounts/header';
import { ConnectionAwareBase } from '@shell/lifecycle/connection-aware';
import { LateEffects } from '@store/late-effects';
import { clearHomeSections, loadHomeSections, loadWatchlists } from '@store/watchlists/actions';
import { selectHomeSections, selectWatchlistError } from '@store/watchlists/home-selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { HeaderComponent } from '@ui/header/header.component';
import { SearchInputComponent } from '@ui/search-input/search-input.component';
import { ErrorComponent, retrying } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { ToolbarComponent } from '@ui/tab-bar/toolbar.component';

const loadSearch = () => import('../search/search-with-chart');

/** Where the app begins. This frame comes with the first load; what the server composes follows. */
@Component({
  selector: 'kx-home-screen',
  imports: [
    ErrorComponent,
    HeaderComponent,
    LoaderComponent,
    NgComponentOutlet,
    ProcessingActionDirective,
    ProfileHeaderComponent,
    SearchInputComponent,
    ToolbarComponent,
  ],
  templateUrl: './home-screen.component.html',
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomeScreenComponent extends ConnectionAwareBase {
  protected readonly baseRoute = AppRoutes.HOME;
  protected readonly retry = retrying(() => this.onConnectionReady());
  private readonly injector = inject(Injector);
  private readonly effects = inject(LateEffects);

  protected readonly isError = this.store.selectSignal(selectWatchlistError);
  /** The last ones stay until others have come. */
  protected readonly sections = toSignal(this.store.select(selectHomeSections).pipe(filter((all) => !!all)));
  /** Fetched while the server is asked for the sections. */
  protected readonly sectionsComponent = toSignal(
    defer(async () => {
      await this.effects.started;
      // at hand before it is tapped; a failure shows then
      loadSearch().catch(() => undefined);
      return (await import('./sections/home-sections.component')).HomeSectionsComponent;
    }),
  );

  protected override onConnectionReady(): void {
    this.store.dispatch(loadHomeSections());
    this.store.dispatch(loadWatchlists());
  }

  protected readonly openSearchDialog = () => {
    let hasViewed = false;
    return defer(() => this.effects.start()).pipe(
      switchMap(loadSearch),
      switchMap(({ showSearchWithChart }) =>
        showSearchWithChart(this.injector, { onInstrumentViewed: () => (hasViewed = true) }),
      ),
      // it is among the recent ones now
      filter(() => hasViewed),
      tap(() => {
        this.store.dispatch(clearHomeSections());
        this.store.dispatch(loadHomeSections());
      }),
    );
  };
}
