/*
 * Lists the texts of a deal as labelled rows. One computed signal replaces id, status and times
 * with readable text and makes a row of every entry that is not empty. The property name doubles
 * as the end of the translation key, so renaming a property changes its label. Figures come in as
 * finished text, for which `unlessZero` is the helper.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import type { Decimal } from '@core/codec/decimals';
import { DateWriter } from '@core/text/date-writer';
import { decimalText } from '@core/text/number-text';
import type { DealStatus } from '@sdk/trading/enums';
import { shortOrderId } from '@sdk/trading/short-order-id';
import { TextMultilineAlignDirective } from '@ui/elements/text-multiline-align.directive';
import { DetailComponent } from '@ui/lists/detail.component';

/** The rows of a deal, each by the end of its label's key. They stand in the order in which they are given. */
export interface DealDetails {
  /**
   * Given in full; the row shows the shortened form.
   */
  id?: string | null;
  status?: DealStatus | null | undefined;
  /**
   * Both times are written as GMT, not in the zone of the device.
   */
  openTime?: number | null;
  closeTime?: number | null | undefined;
  profitInstrument?: string | null;
  conversionOpen?: string | null;
  conversion?: string | null;
  takeProfit?: string | null;
  stopLoss?: string | null;
  comment?: string | null | undefined;
}

/** A figure of 0 means that there is none. */
export const unlessZero = (figure: Decimal | null | undefined) =>
  figure?.value ? decimalText(figure) : null;

/** Leaves out the rows that have nothing to say. */
@Component({
  selector: 'kx-deal-details',
  imports: [DetailComponent, TextMultilineAlignDirective],
  template: `
    @for (row of rows(); track row.name) {
      <kx-detail [label]="'positions.dialog.' + row.name">
        @if (row.name === 'comment') {
          <span class="block max-w-[min(66vw,24rem)]" kxTextMultilineAlign="right">{{ row.text }}</span>
        } @else {
          {{ row.text }}
        }
      </kx-detail>
    }
  `,
  host: { class: 'block pb-2 text-sm' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DealDetailsComponent {
  readonly details = input.required<DealDetails>();

  private readonly dates = inject(DateWriter);
  private readonly translations = inject(TranslateService);

  protected readonly rows = computed(() => {
    const details = this.details();
    const { id, status, openTime, closeTime } = details;
    // Setting a key again after the spread keeps its first place, so the caller's order survives:
    // from { comment, id } the comment still comes first, although `id` is assigned here.
    const texts: Record<string, unknown> = {
      ...details,
      id: id && shortOrderId(id),
      status: status && this.translations.instant(`positions.status.${status}`),
      openTime: this.dates.write(openTime, 'longDate', 'GMT'),
      closeTime: this.dates.write(closeTime, 'longDate', 'GMT'),
    };
    // Null, undefined and empty texts yield an empty array, which `flatMap` drops. The text "0" is
    // truthy and would stay, which is why zero figures must already be null when they get here.
    return Object.entries(texts).flatMap(([name, text]) => (text ? { name, text } : []));
  });
}
