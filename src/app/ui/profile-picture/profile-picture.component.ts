import { ChangeDetectionStrategy, Component, computed, effect, inject, input, signal } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import { letterPicture } from './letter-picture';

/** The client's round picture: the initials, or a silhouette where there are none. Its host gives it a size. */
@Component({
  selector: 'kx-profile-picture',
  template: `<img
    alt=""
    class="size-full object-cover"
    [src]="letters() ?? silhouette"
    (error)="letters.set(undefined)"
  />`,
  host: { class: 'block shrink-0 overflow-hidden rounded-full' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProfilePictureComponent {
  readonly profile = input.required<{ id: string; initials: string }>();

  protected readonly silhouette = inject(COMMON_ICONS).default_avatar;
  /** The address of the letter picture, as long as it can be shown. */
  protected readonly letters = signal<string | undefined>(undefined);
  private readonly initials = computed(() => this.profile().initials);

  constructor() {
    effect((onCleanup) => {
      if (!this.initials()) return this.letters.set(undefined);
      const address = URL.createObjectURL(
        new Blob([letterPicture(this.initials())], { type: 'image/svg+xml' }),
      );
      this.letters.set(address);
      onCleanup(() => URL.revokeObjectURL(address));
    });
  }
}
