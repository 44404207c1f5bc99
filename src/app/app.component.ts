/*
 * Shows one state of the whole app at a time, worked out from signals: no connection, loading, an
 * error, the pages, or leaving. The store, the router's events and the country check feed these
 * signals, and `error` ranks the failures so that the template gets a single model. The
 * constructor starts the subscriptions, which last as long as the component: one passes the
 * store's locale to the translations and then to the locale service, the other logs a campaign and
 * runs on a native phone only.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, NavigationError, Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { delay, filter, map, switchMap, take } from 'rxjs';
import { LocaleService } from '@core/locale/locale.service';
import { PHONE } from '@core/phone';
import { reloadOnline } from '@core/reload';
import { backendErrorUpdate } from '@core/state/actions';
import { selectAppReady, selectCurrentLocale, selectHasBackendError } from '@core/state/selectors';
import { ANALYTICS } from '@core/tokens';
import { ConnectionDownComponent } from '@shell/connectivity/connection-down.component';
import { ConnectionNotifyComponent } from '@shell/connectivity/connection-notify.component';
import { CountryCheck } from '@shell/country-check';
import { AppBaseComponent } from '@shell/lifecycle/app-base.component';
import { MainComponent } from '@shell/pages/main.component';
import { UtmParamKeys } from '@ui/address/query-params';
import { IonApp } from '@ui/elements/ion-app';
import { ErrorComponent, type ErrorModel, retrying } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';

/** Within this time the page is loaded anew for a script that is missing, if that may help. */
const RELOAD_MS = 1000;
const campaign = Object.values(UtmParamKeys);

@Component({
  selector: 'kx-root',
  imports: [
    ConnectionDownComponent,
    ConnectionNotifyComponent,
    ErrorComponent,
    IonApp,
    LoaderComponent,
    MainComponent,
  ],
  template: `
    <ion-app>
      @if (isOffline()) {
        <kx-connection-down />
      } @else if (appReady()) {
        @let problem = auth.isLeaving() ? undefined : error();
        @if (problem) {
          <kx-error class="m-auto" [model]="problem" />
        }
        @if (!isBlocked()) {
          <!-- stays behind an error, with whatever was typed -->
          <kx-main id="appContainer" [class.hidden]="problem || auth.isLeaving()" />
        }
        @if (auth.isLeaving()) {
          <kx-loader class="m-auto" />
        }
        <kx-connection-notify />
      } @else {
        <kx-loader class="m-auto" />
      }
    </ion-app>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppComponent extends AppBaseComponent {
  private readonly router = inject(Router);
  private readonly hasBackendError = this.store.selectSignal(selectHasBackendError);

  /**
   * Undefined until RELOAD_MS after the first navigation error, then true for good, as nothing
   * sets it back. The wait keeps the error off the screen while a reload may still come.
   */
  private readonly hasFailedToNavigate = toSignal(
    this.router.events.pipe(
      filter((event) => event instanceof NavigationError),
      delay(RELOAD_MS),
      map(() => true),
    ),
  );
  /**
   * A failed navigation counts only while none has succeeded: once a screen is there, the client
   * stays on it.
   */
  private readonly hasNoScreen = computed(
    () => this.hasFailedToNavigate() && !this.router.lastSuccessfulNavigation(),
  );

  /**
   * Undefined until the check answers, which counts as not blocked, so the pages don't wait for
   * it.
   */
  protected readonly isBlocked = toSignal(inject(CountryCheck).isBlocked());
  protected readonly appReady = this.store.selectSignal(selectAppReady);
  /**
   * The order matters when several hold at once: what needs a reload comes before a backend error,
   * and a block comes last.
   */
  protected readonly error = computed((): ErrorModel | undefined => {
    if (this.effects.hasFailed() || this.hasNoScreen()) return retrying(() => reloadOnline(this.page));
    if (this.hasBackendError()) return this.backendError;
    return this.isBlocked() ? { primaryText: 'Access is blocked in your country' } : undefined;
  });

  /**
   * `error` reads this field although it is declared later. That works because a computed first
   * runs when it is read, after all fields are set.
   */
  private readonly backendError = retrying(() => {
    this.store.dispatch(backendErrorUpdate({}));
    this.auth.startOver();
  });

  constructor() {
    super();
    // Both methods use inject and takeUntilDestroyed without arguments, which need an injection
    // context, so they have to be called from the constructor.
    this.followLocale();
    if (inject(PHONE).isNative) this.reportCampaign();
  }

  private followLocale(): void {
    const translations = inject(TranslateService);
    const locale = inject(LocaleService);
    // The locale is set only once its translations are in use. If the code changes while they
    // load, switchMap drops the older one.
    this.store
      .select(selectCurrentLocale)
      .pipe(
        filter((code) => !!code),
        switchMap((code) => translations.use(code!).pipe(map(() => code!))),
        takeUntilDestroyed(),
      )
      .subscribe((code) => locale.setLocale(code));
  }

  /** A link that opened the app says which advertisement it came from. */
  private reportCampaign(): void {
    const analytics = inject(ANALYTICS);
    // The filter stands before take(1), so that parameters without a full campaign, such as the
    // empty ones at the start, don't use up the single event.
    inject(ActivatedRoute)
      .queryParams.pipe(
        filter((parameters) => campaign.every((name) => parameters[name])),
        take(1),
        takeUntilDestroyed(),
      )
      .subscribe((parameters) => {
        const values = Object.fromEntries(campaign.map((name) => [name, parameters[name]]));
        void analytics.logEvent('marketing', values);
      });
  }
}
