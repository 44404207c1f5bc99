/*
 * Frames the home screen: it asks for the sections and the watchlists once there is a connection,
 * imports the component that draws the sections, and opens the search. Data and code arrive
 * independently of each other. While the code is on its way `sectionsComponent` is undefined, then
 * it holds the class, or null after a reported failure, and `retry` decides by that value.
 */
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, ErrorHandler, Injector, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ofType } from '@ngrx/effects';
import { ScannedActionsSubject } from '@ngrx/store';
import { catchError, defer, filter, fromEvent, map, merge, retry, switchMap, tap, throwError } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { reportFailure } from '@core/errors/end-on-failure';
import { reloadOnline } from '@core/reload';
import { appError } from '@core/state/actions';
import { WindowRef } from '@core/window-ref';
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
  /**
   * Null means that the code for the sections could not be fetched, and asking the server for data
   * would not bring it, so the page is loaded anew. While the import is still running the value is
   * undefined, and only the data is asked for again.
   */
  protected readonly retry = retrying(() => {
    if (this.sectionsComponent() === null) reloadOnline(this.page);
    else this.onConnectionReady();
  });
  private readonly injector = inject(Injector);
  private readonly effects = inject(LateEffects);
  private readonly errors = inject(ErrorHandler);
  private readonly dispatched = inject(ScannedActionsSubject);
  private readonly page = inject(WindowRef).NativeWindow;

  protected readonly isError = this.store.selectSignal(selectWatchlistError);
  /** The last ones stay until others have come. */
  protected readonly sections = toSignal(this.store.select(selectHomeSections).pipe(filter((all) => !!all)));
  /** Fetched while the server is asked for the sections; null when it can't be had. */
  protected readonly sectionsComponent = toSignal(
    defer(async () => {
      // Nothing is imported before the late effects have started. The search import that follows
      // is not awaited, so it holds nothing up, and its empty catch keeps a failure from surfacing
      // as an unhandled rejection.
      await this.effects.started;
      // at hand before it is tapped; a failure shows then
      loadSearch().catch(() => undefined);
      return (await import('./sections/home-sections.component')).HomeSectionsComponent;
    }).pipe(
      retry({
        // Offline, the next try waits for the browser's `online` event. Online, the failure goes
        // on to catchError. Each try subscribes to `defer` again and so runs the whole function
        // anew.
        delay: (failure) =>
          this.page.navigator.onLine ? throwError(() => failure) : fromEvent(this.page, 'online'),
      }),
      catchError((failure) =>
        merge(
          // the error handler tells only of what it can't mend by loading the page anew
          this.dispatched.pipe(
            ofType(appError),
            map(() => null),
          ),
          throwError(() => failure).pipe(reportFailure(this.errors)),
        ),
      ),
    ),
  );

  /**
   * Also called by `retry`, so it has to bear being run repeatedly.
   */
  protected override onConnectionReady(): void {
    this.store.dispatch(loadHomeSections());
    this.store.dispatch(loadWatchlists());
  }

  protected readonly openSearchDialog = () => {
    // Belongs to a single opening of the search. Closing it without having viewed an instrument
    // leaves the sections as they are, with no new request.
    let hasViewed = false;
    return defer(() => this.effects.start()).pipe(
      switchMap(loadSearch),
      switchMap(({ showSearchWithChart }) =>
        showSearchWithChart(this.injector, { onInstrumentViewed: () => (hasViewed = true) }),
      ),
      // it is among the recent ones now
      filter(() => hasViewed),
      tap(() => {
        // Clearing goes first, so that the load starts from nothing. `sections` lets no null or
        // undefined through, so the screen keeps what it had meanwhile.
        this.store.dispatch(clearHomeSections());
        this.store.dispatch(loadHomeSections());
      }),
    );
  };
}
