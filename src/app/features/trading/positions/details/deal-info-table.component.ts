/*
 * Shows the money table of a deal with two digits for its amounts, and logs a screen view for a
 * deal that is closed or closing.
 */
import { ChangeDetectionStrategy, Component, inject, input, type OnInit } from '@angular/core';
import { ANALYTICS } from '@core/tokens';
import type { DealModel } from '@store/positions/deal-model';
import { MoneyTableComponent } from './money-table.component';

@Component({
  selector: 'kx-deal-info-table',
  imports: [MoneyTableComponent],
  template: `<kx-money-table [digits]="2" [info]="info()" />`,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DealInfoTableComponent implements OnInit {
  readonly info = input.required<DealModel['priceInfo']>();
  private readonly analytics = inject(ANALYTICS);

  /**
   * Required inputs can't be read in the constructor yet. The hook runs once, so a deal that
   * closes later isn't logged.
   */
  ngOnInit(): void {
    const { status } = this.info();
    if (status === 'closed' || status === 'closing') void this.analytics.logScreenView('Deal info');
  }
}
