import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { forkJoin, startWith, switchMap } from 'rxjs';
import { InstrumentLogoLoader } from './instrument-logo-loader';

/** An instrument's picture, or those of its two currencies, in a circle as large as the host makes it. */
@Component({
  selector: 'kx-instrument-logo',
  template: `
    <div class="back" [style.background-image]="pictures()[1]"></div>
    <div class="front" [style.background-image]="pictures()[0]"></div>
  `,
  styleUrl: './instrument-logo.component.css',
  host: {
    'aria-hidden': 'true',
    '[class.loading]': '!pictures()[0] && !pictures()[1]',
    '[class.pair]': 'isPair()',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InstrumentLogoComponent {
  readonly symbol = input<string | null>();
  readonly marginCurrency = input<string | null>();
  readonly profitCurrency = input<string | null>();

  protected readonly isPair = computed(
    () =>
      !!this.marginCurrency() && !!this.profitCurrency() && this.marginCurrency() !== this.profitCurrency(),
  );
  private readonly names = computed(() =>
    this.isPair() ? [`${this.marginCurrency()}_`, `${this.profitCurrency()}_`] : [this.symbol(), undefined],
  );

  private readonly loader = inject(InstrumentLogoLoader);
  protected readonly pictures = toSignal(
    toObservable(this.names).pipe(
      switchMap((names) => forkJoin(names.map((name) => this.loader.getImage(name))).pipe(startWith([]))),
    ),
    { initialValue: [] },
  );
}
