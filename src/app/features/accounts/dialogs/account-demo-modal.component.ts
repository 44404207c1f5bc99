import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { injectClose } from '@ui/modal/own-modal';
import { AccountsFacadeService } from '../accounts-facade.service';

@Component({
  selector: 'kx-account-demo-modal',
  imports: [AsyncPipe, IonButton, IonSpinner, ProcessingActionDirective, TranslatePipe],
  template: `
    <div class="flex flex-col gap-2 overflow-auto p-6">
      <h2 class="text-xl">{{ 'accounts.demo-new.modal.header' | translate }}</h2>
      <p class="mb-3 text-medium">{{ 'accounts.demo-new.modal.body' | translate }}</p>
      <ion-button #opening="kxProcessing" expand="block" [kxProcessingAction]="openDemoAccount">
        @if ((opening.state$ | async) === 'idle') {
          {{ 'accounts.modal.create-demo-acc' | translate }}
        } @else {
          <ion-spinner [attr.aria-label]="'utils.loading' | translate" />
        }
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
