/*
 * Turns the items of an info table into rows with finished text, colour and alignment, which the
 * template lays out in two columns. Everything is worked out in one computed signal, so the
 * template holds no rules about numbers.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { create } from '@core/codec/decimals';
import { decimalText } from '@core/text/number-text';
import { ValueUnit } from '@sdk/arrangement/copy-trade-sections';
import type { InfoTable } from '@sdk/arrangement/provider-card';
import { toneOf } from '@ui/numbers/tone.pipe';

/**
 * Both kinds of percentage are printed alike.
 */
const isPercent = (unit: ValueUnit | null) => unit === ValueUnit.Percent || unit === ValueUnit.BoundedPercent;

/** A trader's figures in pairs, each over its label. */
@Component({
  selector: 'kx-copy-info-table',
  template: `
    <div class="grid grid-cols-2 gap-3">
      @for (row of rows(); track $index) {
        <p class="min-w-0 wrap-anywhere" [class.self-end]="row.isAtEnd">
          <span
            class="block font-medium tabular-nums"
            [class]="row.tone"
            [class.text-1.5xl]="row.highlighted"
            >{{ row.text }}</span
          >
          <span class="block text-xs text-medium">{{ row.label }}</span>
        </p>
      }
    </div>
    @let legend = data()?.legend;
    @if (legend?.value) {
      <p
        class="mt-3 text-sm"
        [class]="legend?.backgroundHighlighted ? 'rounded-control bg-primary-wash p-3' : 'text-medium'"
      >
        {{ legend?.value }}
      </p>
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InfoTableComponent {
  readonly data = input.required<InfoTable | null>();

  /**
   * A missing table gives no rows.
   */
  protected readonly rows = computed(() =>
    (this.data()?.items ?? []).map(({ value, unit, label, highlighted }, index, items) => {
      // A label is never parsed, so one that looks like a number keeps its exact spelling. If
      // create yields nothing for another unit, the raw value is shown too, without a percent
      // sign.
      const figure = unit === ValueUnit.Label ? null : create(value);
      return {
        label,
        highlighted,
        text: figure ? decimalText(figure) + (isPercent(unit) ? '%' : '') : value,
        tone: highlighted && figure ? toneOf(figure.value) : 'text-medium',
        isAtEnd: highlighted || items[index % 2 ? index - 1 : index + 1]?.highlighted,
      };
    }),
  );
}
