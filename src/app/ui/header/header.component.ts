import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IconButtonComponent } from '../icon-button/icon-button.component';

export interface HeaderIcon {
  /** Address of the picture. */
  path: string;
  class?: string;
  /** A colour name of the kit, such as "medium". */
  color?: string;
  action: (event: Event) => void;
  disabled?: boolean;
  /** Translation key of what a screen reader says; by default the left icon goes back and the right one opens options. */
  label?: string;
}

/** The top row of a page: an icon on either side, and whatever the page puts between them, as wide as the column. */
@Component({
  selector: 'kx-header',
  imports: [IconButtonComponent],
  templateUrl: './header.component.html',
  host: {
    class:
      'flex min-h-13 shrink-0 items-center bg-surface px-[max(0.25rem,(100%-var(--container-column))/2+0.25rem)] pt-(--ion-safe-area-top)',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HeaderComponent {
  readonly leftIcon = input<HeaderIcon>();
  readonly rightIcon = input<HeaderIcon>();
}
