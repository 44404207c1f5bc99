/*
 * Joins a press and a swipe to one close function: a press closes at once, while a swipe is first
 * checked for its direction. The dialog is found from the place of the handle in the page, so a
 * sheet only has to put it in its template.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { SwipeDirection, SwipeDirective, type SwipeEnd } from '../gestures/swipe.directive';
import { injectClose } from './own-modal';

/** The strip at the top of a sheet: pulled down or pressed, it closes the sheet. */
@Component({
  selector: 'kx-sheet-handle',
  imports: [SwipeDirective, TranslatePipe],
  template: `
    <button
      kxSwipe
      type="button"
      class="flex h-7 w-full items-center justify-center -outline-offset-2"
      [attr.aria-label]="'utils.close' | translate"
      [kxSwipeDirection]="vertical"
      [kxSwipeThreshold]="30"
      (click)="close()"
      (kxSwipeCompleted)="closeWhenPulledDown($event)"
    >
      <span class="h-1 w-9 rounded-full bg-light"></span>
    </button>
  `,
  host: { class: 'block shrink-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SheetHandleComponent {
  /**
   * A template reaches only members of its class, hence the field for an enum value.
   */
  protected readonly vertical = SwipeDirection.VERTICAL;
  protected readonly close = injectClose();

  protected closeWhenPulledDown({ success, endDirection }: SwipeEnd): void {
    // The directive watches the vertical axis, so pulls upwards arrive here too and must leave the
    // sheet open.
    if (success && endDirection === 'down') this.close();
  }
}
