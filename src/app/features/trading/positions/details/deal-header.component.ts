/*
 * Draws the heading of a deal: the instrument's caption, then direction and volume, a badge where
 * `isTandix` is set, and last what the parent projects. It keeps no state of its own and derives
 * what it shows from its two inputs. A deal without a direction shows the volume alone.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import type { Instrument } from '@sdk/instruments/instrument';
import type { DealModel } from '@store/positions/deal-model';
import { BadgeComponent } from '@ui/badge/badge.component';
import { captionOf } from '@ui/instrument/instrument-caption';
import { InstrumentInfoComponent } from '@ui/instrument/instrument-info.component';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { SideComponent } from '@ui/text/side.component';

/** What was traded, which way and how much. Its content stands at the right edge. */
@Component({
  selector: 'kx-deal-header',
  imports: [BadgeComponent, DecimalPipe, InstrumentInfoComponent, SideComponent],
  template: `
    <kx-instrument-info class="grow basis-32" [instrument]="caption()" />
    <div class="flex shrink-0 flex-col items-end">
      <span class="text-right max-[360px]:grid">
        @if (deal().direction; as direction) {
          <kx-side class="font-semibold" [direction]="direction" />&ngsp;
        }
        <span class="text-medium">{{ deal().volume | kxDecimal }}</span>
      </span>
      @if (deal().isTandix) {
        <kx-badge text="menu.toolbar.copy" [icon]="copiedIcon" />
      }
    </div>
    <ng-content />
  `,
  host: { class: 'flex min-h-touch flex-wrap items-center gap-x-2' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DealHeaderComponent {
  /**
   * Asks for three fields only, so a caller can pass any object that has them and needn't build a
   * whole deal.
   */
  readonly deal = input.required<Pick<DealModel, 'direction' | 'volume' | 'isTandix'>>();
  readonly instrument = input.required<Instrument>();

  /**
   * Depends on the instrument alone, so a deal that changes with every price doesn't cause the
   * caption to be made again.
   */
  protected readonly caption = computed(() => captionOf(this.instrument()));
  protected readonly copiedIcon = inject(COMMON_ICONS).trade_copied;
}
