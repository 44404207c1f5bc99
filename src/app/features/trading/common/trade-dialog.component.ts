import { booleanAttribute, ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import type { InstrumentBrief } from '@sdk/instruments/instrument';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { captionOf } from '@ui/instrument/instrument-caption';
import { InstrumentInfoComponent } from '@ui/instrument/instrument-info.component';
import { injectClose } from '@ui/modal/own-modal';

/** The frame of every confirmation, result and error of a trade. What is marked `actions` follows the last row. */
@Component({
  selector: 'kx-trade-dialog',
  imports: [IconButtonComponent, InstrumentInfoComponent],
  template: `
    @if (caption() || closable()) {
      <div class="flex items-center justify-end gap-2" [class.-mr-3]="closable()">
        @if (caption(); as shown) {
          <kx-instrument-info class="flex-1" [instrument]="shown" [viewOnly]="true" />
        }
        @if (closable()) {
          <kx-icon-button color="medium" label="utils.close" [icon]="closeIcon" (click)="close()" />
        }
      </div>
    }
    <div><ng-content /></div>
    <ng-content select="[actions]" />
  `,
  // it scrolls whole: whoever can reach its button has passed every figure
  host: { class: 'flex max-h-[85vh] flex-col gap-4 overflow-auto p-5 *:shrink-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TradeDialogComponent {
  readonly instrument = input<InstrumentBrief | null>();
  /** Shows the icon that backs out. */
  readonly closable = input(false, { transform: booleanAttribute });

  protected readonly caption = computed(() => {
    const instrument = this.instrument();
    return instrument && captionOf(instrument);
  });
  protected readonly closeIcon = inject(COMMON_ICONS).close;
  readonly close = injectClose();
}
