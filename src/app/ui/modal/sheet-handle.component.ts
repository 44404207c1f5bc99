import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { SwipeDirection, SwipeDirective, type SwipeEnd } from '../gestures/swipe.directive';

/** The strip at the top of a sheet: pulled down, it closes the sheet. */
@Component({
  selector: 'kx-sheet-handle',
  imports: [SwipeDirective],
  template: `
    <div
      kxSwipe
      class="flex h-7 items-center justify-center"
      [kxSwipeDirection]="vertical"
      [kxSwipeThreshold]="30"
      (kxSwipeCompleted)="closeWhenPulledDown($event)"
    >
      <div class="h-1 w-9 rounded-full bg-light"></div>
    </div>
  `,
  host: { class: 'block shrink-0', 'aria-hidden': 'true' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SheetHandleComponent {
  protected readonly vertical = SwipeDirection.VERTICAL;
  private readonly modals = inject(ModalController);

  protected closeWhenPulledDown({ success, endDirection }: SwipeEnd): void {
    if (success && endDirection === 'down') void this.modals.dismiss();
  }
}
