import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';
import { ProfilePictureComponent } from '@ui/profile-picture/profile-picture.component';
import type { UserProfileCardData } from './profile-card';

/** Who is logged in. Whoever places it makes it a link. */
@Component({
  selector: 'kx-user-profile-card',
  imports: [IonIcon, ProfilePictureComponent],
  template: `
    <kx-profile-picture [class]="compact() ? 'pointer-events-none size-8' : 'size-14'" [profile]="data()" />
    <span class="flex min-w-0 flex-1 flex-col">
      <span class="truncate font-semibold text-dark" [class]="compact() ? 'text-sm' : 'text-lg'">
        {{ data().primaryInfo }}
      </span>
      <span class="truncate text-medium" [class]="compact() ? 'text-xs' : 'text-sm'">
        {{ data().secondaryInfo }}
      </span>
    </span>
    @if (!compact()) {
      <ion-icon aria-hidden="true" class="kx-icon text-medium" [src]="icons.redirect" />
    }
  `,
  host: { class: 'flex min-w-0 items-center gap-2.5' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserProfileCardComponent {
  readonly data = input.required<UserProfileCardData>();
  /** For a header: a small picture that takes no taps, and no icon. */
  readonly compact = input(false);
  protected readonly icons = inject(COMMON_ICONS);
}
