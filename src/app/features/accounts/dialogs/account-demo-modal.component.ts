import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { injectClose } from '@ui/modal/own-modal';
import { AccountsFacadeService } from '../accounts-facade.service';

@Component({
  selector: 'kx-account-demo-modal',
  imports: [BusyLabelComponent, IonButton, ProcessingActionDirective, TranslatePipe],
  template: `
    <div class="flex flex-col gap-2 overflow-auto p-6">
      <h2 class="text-xl">{{ 'accounts.demo-new.modal.header' | translate }}</h2>
      <p class="mb-3 text-medium">{{ 'accounts.demo-new.modal.body' | translate }}</p>
      <ion-button #opening="kxProcessing" expand="block" [kxProcessingAction]="openDemoAccount">
        <kx-busy-label label="accounts.modal.create-demo-acc" [isBusy]="opening.isBusy()" />
      </ion-button>
      <ion-button expand="block" fill="clear" (click)="close()">{{ 'utils.cancel' | translate }}</ion-button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountDemoModalComponent {
  private readonly facade = inject(AccountsFacadeService);
  protected readonly close = injectClose();

  protected readonly openDemoAccount = (): Promise<unknown> =>
    this.facade.openDemoAccount().finally(() => this.close());
}
