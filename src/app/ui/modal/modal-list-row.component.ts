/*
 * Draws one item as a button across the full width, with its optional icon, translated label and
 * trailing icon. It has no output of its own: a click bubbles from the button to the host element,
 * where the lists listen for it.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IonIcon } from '../elements/ion-icon';
import type { ModalListItem } from './modal-list-item';

@Component({
  selector: 'kx-modal-list-row',
  imports: [IonIcon, TranslatePipe],
  template: `
    @let row = item();
    <button
      type="button"
      class="flex min-h-12 w-full items-center gap-3 px-5 py-2 text-left -outline-offset-2 hover:bg-ground active:bg-pressed"
      [class]="row.class"
    >
      @if (row.icon ?? row.primaryIcon; as icon) {
        <ion-icon
          aria-hidden="true"
          class="kx-icon kx-icon-lg"
          [class]="icon.class"
          [color]="icon.color"
          [src]="icon.src"
        />
      }
      @if (row.text; as text) {
        <span class="min-w-0 flex-1 break-words" [class]="text.class">
          {{ text.label | translate: text.labelParams }}
        </span>
      }
      @if (row.secondaryIcon; as icon) {
        <ion-icon
          aria-hidden="true"
          class="kx-icon"
          [class]="icon.class"
          [color]="icon.color"
          [src]="icon.src"
        />
      }
    </button>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ModalListRowComponent {
  /**
   * An item with both `icon` and `primaryIcon` shows only `icon` in front. Without `text` no label
   * is drawn, so such a row has nothing to read out.
   */
  readonly item = input.required<ModalListItem>();
}
