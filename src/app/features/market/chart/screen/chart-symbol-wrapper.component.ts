/*
 * Loads the instrument named by the symbol input and shows the chart page once the store reports
 * it as active. Until then there is a loader, or an error if the store calls the symbol missing
 * and has no other instrument to suggest. If it has one, the address is replaced by that one's.
 * After the page has appeared, picking another instrument doesn't bring the loader back, since
 * isFound takes a single match for each symbol.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, input } from '@angular/core';
import { takeUntilDestroyed, toObservable, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { filter, map, startWith, switchMap, take, withLatestFrom } from 'rxjs';
import { Store } from '@ngrx/store';
import { selectMeantInstrument, selectMissingInstrument } from '@store/instruments/selectors';
import { HeaderComponent } from '@ui/header/header.component';
import { ErrorComponent, type ErrorModel } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { ChartStoreService } from '../chart-store.service';
import { ChartNavigateBackComponent } from './chart-navigate-back.component';
import { ChartPageComponent } from './chart-page.component';

/** The chart of the instrument that the address names, until the client picks another one. */
@Component({
  selector: 'kx-chart-symbol-wrapper',
  imports: [ChartNavigateBackComponent, ChartPageComponent, ErrorComponent, HeaderComponent, LoaderComponent],
  template: `
    @if (isFound()) {
      <kx-chart-page />
    } @else {
      <kx-header class="px-1!"><kx-chart-navigate-back /></kx-header>
      @if (error(); as model) {
        <kx-error class="m-auto" [model]="model" />
      } @else {
        <kx-loader class="m-auto" />
      }
    }
  `,
  host: { class: 'ion-page justify-start bg-surface' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartSymbolWrapperComponent {
  readonly symbol = input.required<string>();

  private readonly chart = inject(ChartStoreService);
  /**
   * Emits from an effect, so the required input is already set when it is read. Both isFound and
   * the loading in the constructor follow it.
   */
  private readonly symbol$ = toObservable(this.symbol);
  private readonly store = inject(Store);
  private readonly missing = this.store.selectSignal(selectMissingInstrument);
  private readonly meant = this.store.selectSignal(selectMeantInstrument);

  /** Until then the active one is another, whose chart nobody has asked for. */
  protected readonly isFound = toSignal(
    this.symbol$.pipe(
      switchMap((symbol) =>
        this.chart.symbolFeedPair$.pipe(
          filter((active) => active.symbol === symbol),
          take(1),
          map(() => true),
          startWith(false),
        ),
      ),
    ),
  );
  protected readonly error = computed((): ErrorModel | undefined => {
    const symbol = this.symbol();
    // The missing symbol may be left from another address, so it counts only if it equals this
    // one. With a suggestion at hand the result is undefined as well: the loader stays while the
    // effect below navigates.
    if (this.missing() !== symbol || this.meant()) return undefined;
    return {
      primaryText: 'error.trading.instrument',
      action: async () => this.chart.loadActiveInstrumentBySymbol(symbol),
    };
  });

  constructor() {
    const { chart } = this;
    // Loads each time the connection is ready. startWith(null) is needed because withLatestFrom
    // would otherwise drop a ready connection until the first pick.
    this.symbol$
      .pipe(
        switchMap((symbol) =>
          chart.connectionReady$.pipe(
            withLatestFrom(chart.picks$.pipe(startWith(null))),
            map(([, pick]) => ({ symbol, pick })),
          ),
        ),
        takeUntilDestroyed(),
      )
      .subscribe(({ symbol, pick }) => {
        // The latest pick wins over the address: if that names EURUSD and the client has since
        // picked GBPUSD, a reconnect loads GBPUSD.
        if (pick) chart.loadActiveInstrument(pick);
        else chart.loadActiveInstrumentBySymbol(symbol);
      });

    const router = inject(Router);
    // Keeps the query, from which the back button reads 'from', and replaces the history entry so
    // that going back doesn't land on the mistaken symbol again.
    const inPlace = {
      relativeTo: inject(ActivatedRoute),
      queryParamsHandling: 'preserve',
      replaceUrl: true,
    } as const;
    effect(() => {
      // False unless the missing symbol is the one in the address. After the navigation the symbol
      // input differs from the missing one, so the effect doesn't fire again for it.
      const meant = this.missing() === this.symbol() && this.meant();
      if (meant) void router.navigate(['..', meant], inPlace);
    });
  }
}
