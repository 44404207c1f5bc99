/*
 * Shows percentages as one coloured bar with a legend below it. The six largest entries get a
 * segment and a row each; what they leave of 100 becomes a single grey segment, whose row expands
 * to the texts of the remaining entries. Everything shown is computed from the one input.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { createFromNumber } from '@core/codec/decimals';
import { decimalText } from '@core/text/number-text';
import type { KeyValue } from '@sdk/arrangement/copy-trade-sections';
import { ExpansionComponent } from '@ui/expansion/expansion.component';
import { OTHER_COLOR, sharesOf } from './shares';

/** Shares of a whole in percent, as one bar and its legend. */
@Component({
  selector: 'kx-line-color-chart',
  imports: [ExpansionComponent, TranslatePipe],
  template: `
    @let all = shares();
    <div class="mb-2 flex h-3 gap-0.5 overflow-hidden rounded-mark">
      @for (share of all.leading; track $index) {
        <span [style.background]="share.color" [style.width.%]="share.value"></span>
      }
      @if (all.other) {
        <span [style.background]="otherColor" [style.width.%]="all.other"></span>
      }
    </div>
    @for (share of all.leading; track $index) {
      <p class="flex items-center gap-2 py-1">
        <span class="size-3 rounded-mark" [style.background]="share.color"></span>
        <span class="flex-1">{{ share.text }}</span>{{ percent(share.value) }}
      </p>
    }
    @if (all.other) {
      <kx-expansion
        class="[--expansion-header-height:2.75rem] [--expansion-header-icon-display:none]"
        [scrollContent]="true"
      >
        <p header class="flex items-center gap-2 py-1">
          <span class="size-3 rounded-mark" [style.background]="otherColor"></span>
          <span class="flex-1">{{ 'utils.other' | translate }}</span>{{ percent(all.other) }}
        </p>
        <p body class="text-medium">{{ rest() }}</p>
      </kx-expansion>
    }
  `,
  host: { class: 'block text-sm tabular-nums' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SharesComponent {
  readonly data = input.required<readonly KeyValue[] | null | undefined>();

  protected readonly otherColor = OTHER_COLOR;
  /**
   * With eight entries whose largest six add up to 90, the grey part is 10. With six entries or
   * fewer it is 0, and the template leaves out both its segment and its row. Null or undefined
   * data counts as an empty list.
   */
  protected readonly shares = computed(() => sharesOf(this.data() ?? []));
  /**
   * Lists the entries behind the grey part one by one with their own values, which need not add up
   * to the figure in its header.
   */
  protected readonly rest = computed(() =>
    this.shares()
      .rest.map(({ text, value }) => `${text}: ${this.percent(value)}`)
      .join(', '),
  );

  /**
   * An entry without a value shows its name alone, with no stray percent sign. Zero is a value and
   * is shown.
   */
  protected percent(value: number | undefined): string {
    return value === undefined ? '' : `${decimalText(createFromNumber(value, 2))}%`;
  }
}
