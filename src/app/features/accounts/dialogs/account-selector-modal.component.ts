/*
 * Lets the user pick a row of the given accounts or create a new account, and reports the
 * resulting id through `onAccountSelected`. A tap on a row only stores its id in `picked`;
 * `selectAccount` hands it over when the button is pressed. `createAccount` runs through the
 * processing directive, which provides the busy state of its button, and reports the id once the
 * creation flow has completed.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { type Observable, filter, takeLast, tap } from 'rxjs';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { defaultModalOptions } from '@ui/modal/modal-options';
import { injectClose } from '@ui/modal/own-modal';
import { PageComponent } from '@ui/page/page.component';
import { type AccountListItem, toPick } from '../account-list';
import { AccountListComponent } from '../components/account-list.component';
import type { AccountPreset } from '../opening/opening-form';
import { AccountModalService } from './account-modal.service';

/** Asks for an account that suits a purpose: one of those given, or a new one. */
@Component({
  selector: 'kx-account-selector-modal',
  imports: [
    AccountListComponent,
    BackButtonComponent,
    BusyLabelComponent,
    IonButton,
    PageComponent,
    ProcessingActionDirective,
    TranslatePipe,
  ],
  template: `
    <kx-page [description]="secondaryText()" [heading]="primaryText()">
      <kx-back-button back label="utils.back" (click)="close()" />

      @if (rows().length) {
        <kx-account-list
          [accounts]="rows()"
          [selectedAccount]="picked()"
          (accountAction)="picked.set($event.id)"
        />
      }
      <ng-container actions>
        <ion-button expand="block" [disabled]="!picked()" (click)="selectAccount()">
          {{ 'accounts.select-account' | translate }}
        </ion-button>
        <ion-button
          #creating="kxProcessing"
          expand="block"
          fill="outline"
          [kxProcessingAction]="createAccount"
        >
          <kx-busy-label label="accounts.modal.create-new-acc" [isBusy]="creating.isBusy()" />
        </ion-button>
      </ng-container>
    </kx-page>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountSelectorModalComponent {
  readonly accounts = input<readonly AccountListItem[]>([]);
  /** Translation keys, or ready to show. */
  readonly primaryText = input<string>();
  readonly secondaryText = input<string>();
  /**
   * Read at the moment of the click and passed on as `formData` of the creation dialog.
   */
  readonly newAccountModel = input<AccountPreset>();
  /**
   * Receives the id on both paths, and is not called when the user goes back or the creation
   * yields no id.
   */
  readonly onAccountSelected = input.required<(accountId: number) => void>();

  /**
   * With no accounts this is empty and the template leaves the list out, so that creating one is
   * the only way on.
   */
  protected readonly rows = computed(() => this.accounts().map(toPick));
  /**
   * Undefined until a row is tapped, which keeps the select button disabled.
   */
  protected readonly picked = signal<number | undefined>(undefined);
  protected readonly close = injectClose();
  private readonly accountModalService = inject(AccountModalService);

  protected selectAccount(): void {
    // An id of 0 counts as no choice, just as in the button's `disabled`. The dialog is not closed
    // here, unlike in `createAccount`.
    const accountId = this.picked();
    if (accountId) this.onAccountSelected()(accountId);
  }

  /**
   * An arrow function, since the template passes it on as a value and `this` must survive that.
   * The first emission closes the accounts dialog, even if it holds no id. `take(1)` in place of
   * the index filter would complete at once, and `takeLast(1)` would then no longer wait for the
   * creation dialog's own end. An empty result stops at `filter(Boolean)`.
   */
  protected readonly createAccount = (): Observable<unknown> =>
    this.accountModalService
      .showAccountCreationModal({ ...defaultModalOptions, props: { formData: this.newAccountModel() } })
      .pipe(
        filter((_, index) => index === 0),
        tap(() => this.accountModalService.closeAccountsModal()),
        // once it has gone: two dialogs that close together leave the page hidden from screen readers
        takeLast(1),
        filter(Boolean),
        tap((accountId) => this.onAccountSelected()(accountId)),
      );
}
