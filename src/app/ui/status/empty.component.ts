/*
 * Shows a picture with up to two texts below it; a text that is missing or empty leaves out its
 * paragraph.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '../elements/ion-icon';

/** What a list shows that has nothing in it. */
@Component({
  selector: 'kx-empty',
  imports: [IonIcon],
  template: `
    <ion-icon aria-hidden="true" class="kx-status-picture text-medium" [src]="icon()" />
    @if (text()) {
      <p class="text-medium" [innerHTML]="text()"></p>
    }
    @if (secondaryText()) {
      <p class="text-sm text-medium" [innerHTML]="secondaryText()"></p>
    }
  `,
  host: { class: 'flex flex-col items-center gap-2 p-4 text-center text-balance' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class EmptyComponent {
  readonly icon = input('assets/empty/empty_folder.svg', {
    // Falls back for an empty string as well as for undefined, so a caller may pass on an address
    // it doesn't have.
    transform: (icon?: string) => icon || 'assets/empty/empty_folder.svg',
  });
  readonly text = input<string>();
  readonly secondaryText = input<string>();
}
