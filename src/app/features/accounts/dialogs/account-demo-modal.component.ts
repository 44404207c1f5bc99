import { AsyncPipe } from '@angular/common';
import { ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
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
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected readonly openDemoAccount = (): Promise<unknown> =>
    this.facade.openDemoAccount().finally(() => this.close());

  /** Only itself: when the answer comes it may be gone, and another dialog on top. */
  protected async close(): Promise<void> {
    await this.host.closest('ion-modal')?.dismiss();
  }
}
