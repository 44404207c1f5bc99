/*
 * Colours the figures of the persons icon according to a level from one to three. The level
 * becomes a set of CSS custom properties on the icon, one for each figure, and also goes into its
 * label for screen readers.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';

/** How many follow a trader, as one to three figures. */
@Component({
  selector: 'kx-follower-level',
  imports: [IonIcon, TranslatePipe],
  template: `<ion-icon
    role="img"
    class="kx-icon-biggest text-light"
    [attr.aria-label]="'tandix.trader.level' | translate: { level: level() }"
    [src]="icon"
    [style]="colors()"
  />`,
  host: { class: 'flex shrink-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LevelComponent {
  readonly level = input.required<number>();

  protected readonly icon = inject(COMMON_ICONS).persons;
  protected readonly colors = computed(() => {
    const figures = [1, 2, 3];
    // A level outside 1, 2 and 3 sets no properties at all.
    if (!figures.includes(this.level())) return {};
    // Level 2 gives the primary colour to figures 1 and 2 and the light one to figure 3.
    return Object.fromEntries(
      figures.map((figure) => [
        `--person-${figure}-color`,
        `var(--color-${figure <= this.level() ? 'primary' : 'light'})`,
      ]),
    );
  });
}
