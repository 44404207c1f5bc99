/*
 * Shows a trade direction as its translated word, with a class that toneOf picks from the same
 * value.
 */
import { ChangeDetectionStrategy, Component, computed, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { Direction } from '@sdk/trading/enums';
import { toneOf } from '../numbers/tone.pipe';
import { DirectionPipe } from './direction.pipe';

/** "Buy" or "Sell", in its colour. */
@Component({
  selector: 'kx-side',
  imports: [DirectionPipe, TranslatePipe],
  template: `{{ direction() | kxDirection | translate }}`,
  host: { '[class]': 'tone()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SideComponent {
  /**
   * Null goes through the pipe as well, and asks for the key utils.direction.null.
   */
  readonly direction = input.required<Direction | null>();

  protected readonly tone = computed(() => toneOf(this.direction()));
}
