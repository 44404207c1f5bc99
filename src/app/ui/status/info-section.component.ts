/*
 * Draws a warning icon beside a header, a description and something that looks like a button. That
 * is a span without a handler, so clicks on it rise to whatever surrounds the block.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '../elements/ion-icon';

/** A highlighted block. Whoever places it makes the whole of it a link, so its button is only drawn. */
@Component({
  selector: 'kx-info-section',
  imports: [IonIcon],
  template: `
    <ion-icon aria-hidden="true" class="kx-icon kx-icon-lg" color="warning" [src]="warningIcon" />
    <span class="flex flex-col items-start gap-1">
      <span class="text-sm font-medium text-dark">{{ header() }}</span>
      <span class="text-xs text-medium">{{ desc() }}</span>
      <span class="mt-1 rounded-control bg-primary px-3 py-1.5 text-sm font-semibold text-white">{{
        button()
      }}</span>
    </span>
  `,
  host: { class: 'flex gap-3 rounded-card bg-warning-wash p-4' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class InfoSectionComponent {
  /**
   * The texts must come translated, since they are shown here just as they are.
   */
  readonly header = input('');
  readonly desc = input('');
  /**
   * Left empty, it still draws its padded, coloured shape.
   */
  readonly button = input('');
  protected readonly warningIcon = inject(COMMON_ICONS).attention;
}
