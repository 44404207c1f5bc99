import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ModalController } from '@ionic/angular/modal-controller';
import { TranslatePipe } from '@ngx-translate/core';
import { SwipeDirection, SwipeDirective, type SwipeEnd } from '../gestures/swipe.directive';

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
  protected readonly vertical = SwipeDirection.VERTICAL;
  private readonly modals = inject(ModalController);

  protected close(): void {
    void this.modals.dismiss();
  }

  protected closeWhenPulledDown({ success, endDirection }: SwipeEnd): void {
    if (success && endDirection === 'down') this.close();
  }
}
