/*
 * Draws one menu row as a real button, with an optional icon, a translated label and explanation,
 * and projected content at the right. The mark at the end follows from where the row leads. The
 * component has no output: the button's click bubbles up to the host element, where the parent
 * listens.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';

/**
 * `screen` gets a turned arrow and `website` a redirect icon. `exit` matches no case in the
 * template, so such a row ends without a mark.
 */
export type RowTarget = 'screen' | 'website' | 'exit';

/** A row that leads somewhere; what it is given stands at its right. Listen to `click` on the element itself. */
@Component({
  selector: 'kx-menu-row',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button
      type="button"
      class="flex min-h-14 w-full flex-wrap items-center gap-x-3 px-4 py-2.5 text-left -outline-offset-2 active:bg-pressed"
    >
      @if (icon(); as address) {
        <ion-icon aria-hidden="true" class="kx-icon kx-icon-lg" color="primary" [src]="address" />
      }
      <span class="flex max-w-full flex-1 flex-col wrap-break-word">
        <span class="font-medium">{{ label() | translate }}</span>
        @if (explanation(); as key) {
          <span class="text-sm text-medium">{{ key | translate }}</span>
        }
      </span>
      <span class="ml-auto flex items-center gap-3">
        <ng-content />
        @switch (leadsTo()) {
          @case ('screen') {
            <ion-icon aria-hidden="true" class="kx-icon -rotate-90 text-medium" [src]="icons.dd" />
          }
          @case ('website') {
            <ion-icon aria-hidden="true" class="kx-icon text-medium" [src]="icons.redirect" />
          }
        }
      </span>
    </button>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenuRowComponent {
  /** Translation keys. */
  readonly label = input.required<string>();
  /**
   * Also a translation key; left out, its line isn't rendered.
   */
  readonly explanation = input<string>();
  /**
   * The address of the image, not a name from the icon set.
   */
  readonly icon = input<string>();
  readonly leadsTo = input<RowTarget>('screen');
  protected readonly icons = inject(COMMON_ICONS);
}
