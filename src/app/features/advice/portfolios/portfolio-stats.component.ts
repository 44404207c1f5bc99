import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type AdvicePortfolioView, figureText, investmentIndicators } from '@store/advice/model';

/** A portfolio's figures beside those of the benchmark. */
@Component({
  selector: 'kx-portfolio-stats',
  imports: [TranslatePipe],
  template: `
    <table class="w-full text-sm">
      <thead class="text-xs text-medium">
        <tr class="*:py-2 *:font-normal">
          <th class="text-start">{{ 'vexoadv.portfolio.table.header.statratio' | translate }}</th>
          <th class="ps-2 text-end">{{ 'vexoadv.portfolio.table.header.stratvalue' | translate }}</th>
          <th class="ps-2 text-end">{{ 'vexoadv.portfolio.table.header.benchvalue' | translate }}</th>
        </tr>
      </thead>
      <tbody>
        @for (row of rows(); track row.key) {
          <tr class="*:border-t *:border-line *:py-2">
            <th class="text-start font-normal" scope="row">
              {{ 'vexoadv.portfolio.table.row.' + row.key | translate }}
            </th>
            <td class="ps-2 text-end font-semibold">{{ row.strategy }}</td>
            <td class="ps-2 text-end text-medium">{{ row.benchmark }}</td>
          </tr>
        }
      </tbody>
    </table>
  `,
  host: { tabindex: '0', class: 'block overflow-x-auto rounded-card bg-surface px-4 py-1 shadow-card' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PortfolioStatsComponent {
  readonly data = input.required<AdvicePortfolioView['investmentStats']>();
  readonly primaryOnly = input(false);

  protected readonly rows = computed(() =>
    investmentIndicators
      .filter(({ primary }) => primary || !this.primaryOnly())
      .map(({ key, percent }) => ({
        key,
        strategy: figureText(this.data().strategyStats[key], percent),
        benchmark: figureText(this.data().benchmarkStats[key], percent),
      })),
  );
}
