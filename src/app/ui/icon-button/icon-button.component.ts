import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IonIcon } from '../elements/ion-icon';

/** A picture to press, as large as a finger needs it. Listen to `click` on the element itself. */
@Component({
  selector: 'kx-icon-button',
  imports: [IonIcon, TranslatePipe],
  template: `
    <button
      type="button"
      class="flex size-touch items-center justify-center rounded-control active:bg-pressed disabled:opacity-50 aria-pressed:bg-primary-wash aria-pressed:text-primary"
      [attr.aria-label]="label() | translate"
      [attr.aria-pressed]="pressed()"
      [disabled]="disabled()"
    >
      <ion-icon aria-hidden="true" class="kx-icon" [class]="iconClass()" [color]="color()" [src]="icon()" />
    </button>
  `,
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class IconButtonComponent {
  readonly icon = input.required<string>();
  /** A translation key: what a screen reader says. */
  readonly label = input.required<string>();
  readonly color = input<string>();
  readonly iconClass = input('');
  readonly disabled = input(false);
  /** For a button that switches something on and off. */
  readonly pressed = input<boolean>();
}
