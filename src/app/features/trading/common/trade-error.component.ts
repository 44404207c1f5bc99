/*
 * Shows a failed change inside the common trade dialog, with the summary and the detail each left
 * out when empty. Its button closes through the dialog's own `close`, so the component needs no
 * handle on the modal around it.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { InstrumentBrief } from '@sdk/instruments/instrument';
import type { ToastData } from '@ui/toast/toast-data';
import { TradeDialogComponent } from './trade-dialog.component';

/** Says that an order or a position was not changed: as a dialog of its own, or in place of a confirmation. */
@Component({
  selector: 'kx-order-update-error, kx-deal-update-error',
  imports: [IonButton, TradeDialogComponent, TranslatePipe],
  template: `
    <kx-trade-dialog #dialog [instrument]="instrument()">
      <div class="flex flex-col gap-2" role="alert">
        @if (error().summary; as summary) {
          <h2 class="text-xl text-danger">{{ summary }}</h2>
        }
        @if (error().detail; as detail) {
          <p class="text-medium">{{ detail }}</p>
        }
      </div>
      <ion-button actions expand="block" (click)="dialog.close()">{{ 'utils.close' | translate }}</ion-button>
    </kx-trade-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TradeErrorComponent {
  /**
   * Heads the dialog with the instrument's caption; null or nothing leaves the caption out.
   */
  readonly instrument = input<InstrumentBrief | null>();
  /**
   * Both texts are shown as they are, so they have to arrive translated.
   */
  readonly error = input.required<Pick<ToastData, 'summary' | 'detail'>>();
}
