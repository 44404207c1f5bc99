/*
 * Sets out a portfolio's figures as a table, one row for each investment indicator, with the
 * strategy's value next to the benchmark's. The list of indicators decides which rows there are
 * and in what order; the data only fills the cells. The host can take the focus, so that a table
 * wider than the screen can be scrolled by keyboard too.
 */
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
        <tr>
          <th class="text-start">{{ 'vexoadv.portfolio.table.header.statratio' | translate }}</th>
          <th>{{ 'vexoadv.portfolio.table.header.stratvalue' | translate }}</th>
          <th>{{ 'vexoadv.portfolio.table.header.benchvalue' | translate }}</th>
        </tr>
      </thead>
      <tbody>
        @for (row of rows(); track row.key) {
          <tr>
            <th class="text-start" scope="row">
              {{ 'vexoadv.portfolio.table.row.' + row.key | translate }}
            </th>
            <td class="font-semibold">{{ row.strategy }}</td>
            <td class="text-medium">{{ row.benchmark }}</td>
          </tr>
        }
      </tbody>
    </table>
  `,
  styleUrl: './portfolio-stats.component.css',
  host: { tabindex: '0', class: 'kx-card block overflow-x-auto px-4 py-1' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PortfolioStatsComponent {
  readonly data = input.required<AdvicePortfolioView['investmentStats']>();
  /**
   * False shows the full list; the portfolio slide sets it to true for the short one.
   */
  readonly primaryOnly = input(false);

  /**
   * An indicator's key serves three ends: it finds the value in both sets of figures, completes
   * the translation key of the row's title and tracks the row, so it has to be unique in the list.
   * With `primaryOnly` true, an indicator whose `primary` is false gives `false || !true` and
   * drops out; with `primaryOnly` false the same one gives `false || !false` and stays.
   */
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
