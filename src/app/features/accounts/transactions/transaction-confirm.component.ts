/*
 * Asks whether a transaction is really to be cancelled and shows the rows that describe it. It
 * sends nothing itself: each button closes the modal with its answer, and the opener acts on true.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { DetailComponent } from '@ui/lists/detail.component';
import { injectClose } from '@ui/modal/own-modal';
import type { Row } from './model';

/** Closes with true when the client does want to cancel. */
@Component({
  selector: 'kx-transaction-confirm',
  imports: [DetailComponent, IonButton, TranslatePipe],
  template: `
    <div class="flex max-h-[80vh] flex-col gap-2 overflow-auto p-4 *:shrink-0">
      <h2 class="text-xl">{{ 'lk2.transactions.modal.cancel.header' | translate }}</h2>
      <div>
        @for (row of items(); track row.label) {
          <kx-detail [label]="row.label">{{ row.value }}</kx-detail>
        }
      </div>
      <ion-button expand="block" (click)="close(true)">{{ confirmText() | translate }}</ion-button>
      <ion-button expand="block" fill="outline" (click)="close(false)">{{
        'utils.back' | translate
      }}</ion-button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TransactionConfirmComponent {
  /**
   * The labels are already translated. The template tracks the rows by label, so a label should
   * occur once in the list.
   */
  readonly items = input.required<readonly Row[]>();
  /**
   * A translation key, unlike the rows: the template puts it through the pipe.
   */
  readonly confirmText = input.required<string>();

  /**
   * The type argument is the type of the answer that the opener waits for.
   */
  protected readonly close = injectClose<boolean>();
}
