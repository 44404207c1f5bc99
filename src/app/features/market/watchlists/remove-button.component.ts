import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';

/** Stands before a list or a row while they are edited. Listen to `click` on the element itself. */
@Component({
  selector: 'kx-remove-button',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button
      type="button"
      class="flex size-touch items-center justify-center rounded-control active:bg-pressed"
    >
      <ion-icon aria-hidden="true" class="kx-icon kx-icon-lg" color="danger" [src]="icons.remove" />
      <span class="sr-only">{{ 'watchlist.edit.remove' | translate }} {{ name() }}</span>
    </button>
  `,
  host: { class: 'relative block shrink-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RemoveButtonComponent {
  /** Of what is removed, for a screen reader. */
  readonly name = input.required<string>();
  protected readonly icons = inject(COMMON_ICONS);
}
