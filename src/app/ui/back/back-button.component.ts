import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '../elements/ion-icon';

/** How every way back looks. Listen to `click` on the element itself. */
@Component({
  selector: 'kx-back-button',
  imports: [IonIcon, TranslatePipe],
  template: `
    @let text = label() | translate;
    <button type="button" class="flex h-touch max-w-full items-center gap-1 px-3 text-medium">
      <ion-icon aria-hidden="true" class="kx-icon" [src]="backIcon" />
      <span class="truncate">{{ isName(text) ? text : ('utils.back' | translate) }}</span>
    </button>
  `,
  host: { class: 'block min-w-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BackButtonComponent {
  /** A translation key. */
  readonly label = input.required<string>();
  protected readonly backIcon = inject(COMMON_ICONS).back;

  /** Many a label comes from the address, which must not put words of its own on the screen. */
  protected isName(text: unknown): boolean {
    return typeof text === 'string' && text !== this.label();
  }
}
