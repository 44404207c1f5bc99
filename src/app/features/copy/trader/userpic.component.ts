import { ChangeDetectionStrategy, Component, inject, input, linkedSignal } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';

/** A trader's round picture, or a silhouette where it can't be had. Its host gives it a size. */
@Component({
  selector: 'kx-userpic',
  template: `<img alt="" class="size-full object-cover" [src]="shown()" (error)="shown.set(silhouette)" />`,
  host: { class: 'block shrink-0 overflow-hidden rounded-full' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class UserpicComponent {
  readonly url = input<string | null>();

  protected readonly silhouette = inject(COMMON_ICONS).default_avatar;
  protected readonly shown = linkedSignal(() => this.url() || this.silhouette);
}
