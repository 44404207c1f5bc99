import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '../elements/ion-icon';

/** How every way back looks. Listen to `click` on the element itself. */
@Component({
  selector: 'kx-back-button',
  imports: [IonIcon, TranslatePipe],
  template: `
    <!-- an address can name a screen that has no name in the texts -->
    @let text = label() | translate;
    <button type="button" class="flex h-touch max-w-full items-center gap-1 px-3 text-medium">
      <ion-icon aria-hidden="true" class="kx-icon" [src]="backIcon" />
      <span class="truncate">{{ unnamed.test(text) ? ('utils.back' | translate) : text }}</span>
    </button>
  `,
  host: { class: 'block min-w-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BackButtonComponent {
  readonly label = input.required<string>();
  protected readonly backIcon = inject(COMMON_ICONS).back;
  protected readonly unnamed = /^(components|tandix)\./;
}
