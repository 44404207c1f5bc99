/*
 * Shows the first address there is: photo, letters, silhouette. The photo follows the avatar
 * stream, while an effect draws the letters into a blob for each new set of initials. An image
 * that fails to load clears its own address, and the template moves on to the next.
 */
import {
  ChangeDetectionStrategy,
  Component,
  computed,
  effect,
  inject,
  input,
  linkedSignal,
  signal,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { COMMON_ICONS, PROFILE_PICTURES } from '@core/tokens';
import { letterPicture } from './letter-picture';

/** The client's round picture: his own, else the initials, else a silhouette. Its host gives it a size. */
@Component({
  selector: 'kx-profile-picture',
  template: `<img
    alt=""
    class="size-full object-cover"
    [src]="photo() ?? letters() ?? silhouette"
    (error)="userpicErrorHandler()"
  />`,
  host: { class: 'block shrink-0 overflow-hidden rounded-full' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProfilePictureComponent {
  readonly profile = input.required<{ id: string; initials: string }>();

  protected readonly silhouette = inject(COMMON_ICONS).default_avatar;
  /** Either address is there as long as its picture can be shown. */
  protected readonly photo = linkedSignal(toSignal(inject(PROFILE_PICTURES).avatar$));
  protected readonly letters = signal<string | undefined>(undefined);
  /**
   * Compared as text: a new profile object with equal initials doesn't make a new blob.
   */
  private readonly initials = computed(() => this.profile().initials);

  constructor() {
    effect((onCleanup) => {
      if (!this.initials()) return this.letters.set(undefined);
      const address = URL.createObjectURL(
        new Blob([letterPicture(this.initials())], { type: 'image/svg+xml' }),
      );
      this.letters.set(address);
      // Runs before the effect's next run and on destruction; otherwise each blob would stay in
      // memory as long as the page.
      onCleanup(() => URL.revokeObjectURL(address));
    });
  }

  protected userpicErrorHandler(): void {
    // A cleared photo returns once the stream brings a different address. If the silhouette itself
    // fails, both are unset already, so nothing changes and no loop starts.
    (this.photo() ? this.photo : this.letters).set(undefined);
  }
}
