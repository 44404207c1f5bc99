import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Decimal } from '@core/codec/decimals';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';

export interface Figure {
  /** A translation key. */
  readonly label: string;
  readonly value: Decimal | null | undefined;
  /** Follows the value. */
  readonly unit?: string;
  /** Follows the label. */
  readonly currency?: string | null;
  /** The one that the screen is about. */
  readonly leads?: boolean;
  /** Coloured as a gain or a loss. */
  readonly isResult?: boolean;
}

/** Rows of three figures, each over its label; of two where the letters are large, or of what there is room for. */
@Component({
  selector: 'kx-figures',
  imports: [DecimalPipe, TranslatePipe],
  template: `
    <dl class="flex flex-wrap items-baseline justify-between gap-2">
      @for (figure of figures(); track figure.label) {
        @let text = figure.value | kxDecimal;
        <div
          class="flex max-w-1/3 min-w-min grow basis-1/4 flex-col @max-3xs:max-w-1/2 @max-3xs:basis-2/5 @max-3xs:even:text-right @min-3xs:nth-[3n]:text-right @min-3xs:nth-[3n+2]:text-center"
        >
          <dt class="order-1 text-xs leading-snug text-medium">
            {{ figure.label | translate }}{{ figure.currency ? ', ' + figure.currency : '' }}
          </dt>
          <dd
            class="leading-snug whitespace-nowrap"
            [class]="
              figure.leads
                ? 'text-lg font-semibold min-[360px]:text-1.5xl'
                : 'text-sm font-medium min-[360px]:text-base'
            "
            [class.text-danger]="figure.isResult && text.startsWith('-')"
            [class.text-success]="figure.isResult && !text.startsWith('-')"
          >
            {{ text }}{{ figure.unit }}
          </dd>
        </div>
      }
    </dl>
  `,
  host: { class: '@container block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class FiguresComponent {
  readonly figures = input.required<readonly Figure[]>();
}
