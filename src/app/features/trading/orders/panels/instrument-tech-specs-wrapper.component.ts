/*
 * Joins instrument, user, rule and trading hours into the one object that the specs component
 * shows. Each new instrument, and each signal that the connection is ready, starts the gathering
 * afresh and drops the one under way. Until the first set is complete there is a loader.
 */
import { ChangeDetectionStrategy, Component, ErrorHandler, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { combineLatest, filter, of, startWith, switchMap } from 'rxjs';
import { sendAgain } from '@store/effects';
import { LoaderComponent } from '@ui/status/loader.component';
import { InstrumentTechSpecsService } from '@features/market';
import { OrderService, type TradedInstrument } from '../order.service';
import { InstrumentTechSpecsComponent } from './instrument-tech-specs.component';

/** Gathers the trading terms of an instrument. Those of the last one stay until the next is whole. */
@Component({
  selector: 'kx-instrument-tech-specs-wrapper',
  imports: [InstrumentTechSpecsComponent, LoaderComponent],
  template: `
    @if (specs(); as shown) {
      <kx-instrument-tech-specs [InstrumentSpecs]="shown" />
    } @else {
      <kx-loader class="m-auto" />
    }
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col overflow-auto' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentTechSpecsWrapperComponent {
  readonly instrumentFeed = input<TradedInstrument | null>();

  private readonly sources = inject(InstrumentTechSpecsService);
  private readonly errors = inject(ErrorHandler);

  /**
   * The inner `combineLatest` needs a value from each source. The rule is waited for, as empty
   * ones are filtered out, but the hours begin as undefined and so hold nothing up: the specs
   * appear first and are emitted again when the hours come. `toSignal` keeps its last value during
   * a switch, which is why the loader doesn't return.
   */
  protected readonly specs = toSignal(
    combineLatest([
      toObservable(this.instrumentFeed).pipe(filter(Boolean)),
      inject(OrderService).connectionReady$,
    ]).pipe(
      switchMap(([{ instrument }]) =>
        combineLatest({
          instrument: of(instrument),
          user: this.sources.currentUser$,
          rule: this.sources.instrumentRuleBySymbol(instrument.symbol ?? '').pipe(filter(Boolean)),
          // they stand last, and follow
          tradingHours: this.sources.tradingHoursByInstrumentId(instrument.id ?? 0).pipe(
            sendAgain((failure) => this.errors.handleError(failure)),
            startWith(undefined),
          ),
        }),
      ),
    ),
  );
}
