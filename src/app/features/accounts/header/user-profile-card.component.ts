/*
 * Shows a user's picture, name and a second line, all taken from `data`. In the compact form the
 * picture is not a button and both texts are cut to one line; in the full form the picture can be
 * tapped and the texts may wrap. The card navigates nowhere and edits nothing itself: it only
 * emits, and its parent acts on that.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { ProfilePictureComponent } from '@ui/profile-picture/profile-picture.component';
import type { UserProfileCardData } from './profile-card';

/** Who is logged in. */
@Component({
  selector: 'kx-user-profile-card',
  imports: [IconButtonComponent, ProfilePictureComponent, TranslatePipe],
  template: `
    @if (compact()) {
      <kx-profile-picture class="size-8" [profile]="data()" />
    } @else {
      <button
        type="button"
        class="mr-1 shrink-0 rounded-full"
        [attr.aria-label]="'more.profile.edit.picture' | translate"
        (click)="pictureAction.emit()"
      >
        <kx-profile-picture class="size-[min(4rem,20vw)]" [profile]="data()" />
      </button>
    }
    <span class="flex min-w-0 flex-1 flex-col">
      <span
        class="font-semibold text-dark"
        [class]="compact() ? 'truncate text-sm' : 'line-clamp-2 text-lg wrap-anywhere'"
      >
        {{ data().primaryInfo }}
      </span>
      <span class="text-medium" [class]="compact() ? 'truncate text-xs' : 'text-sm wrap-anywhere'">
        {{ data().secondaryInfo }}
      </span>
    </span>
    @if (navigable()) {
      <kx-icon-button
        class="-mr-3"
        color="medium"
        label="memberArea.link"
        [icon]="icons.redirect"
        (click)="navigationAction.emit()"
      />
    }
  `,
  host: { class: 'flex min-w-0 items-center gap-2.5' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserProfileCardComponent {
  /**
   * Goes whole to the picture component, while the card itself reads just the two text lines.
   */
  readonly data = input.required<UserProfileCardData>();
  /** For a header: a small picture that takes no taps. */
  readonly compact = input(false);
  /** Shows the icon of `navigationAction`. */
  readonly navigable = input(false);
  /**
   * Comes from the icon button alone, so it stays silent unless `navigable` is set.
   */
  readonly navigationAction = output();
  /**
   * Comes from the large picture alone, so it stays silent while `compact` is set.
   */
  readonly pictureAction = output();
  protected readonly icons = inject(COMMON_ICONS);
}
