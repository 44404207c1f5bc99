import { Injectable, inject } from '@angular/core';
import { Observable, concatMap, defaultIfEmpty, ignoreElements, map, of, take, tap, timer } from 'rxjs';
import type { TransactionType } from '@core/rest/codes';
import { ModalOpener, type ModalRequest } from '@ui/modal/modal-opener';
import type { ModalOptions } from '@ui/modal/modal-options';
import { kitOptions } from '@ui/modal/modal.service';
import type { AccountListItem } from '../account-list';
import type { AccountPreset } from '../opening/opening-form';

type Options<Props> = Omit<ModalOptions, 'props'> & { props?: Props };

/** Milliseconds: an account that has just been opened is not in the store at once. */
const ACCOUNT_SETTLES = 500;

const dialogs = {
  rename: () => import('./account-rename.component').then((file) => file.AccountRenameComponent),
  selector: () =>
    import('./account-selector-modal.component').then((file) => file.AccountSelectorModalComponent),
  creation: () =>
    import('./account-creation-modal.component').then((file) => file.AccountCreationModalComponent),
  // with the screen of its result, which must not be missing after the deed
  demo: () =>
    Promise.all([
      import('./account-demo-modal.component'),
      import('../opening/account-details.component'),
    ]).then(([file]) => file.AccountDemoModalComponent),
  list: () =>
    import('./account-withdraw-select.component').then((file) => file.AccountWithdrawSelectComponent),
};

/** The dialogs about accounts. Each opens when its stream is subscribed. */
@Injectable({ providedIn: 'root' })
export class AccountModalService {
  private readonly opener = inject(ModalOpener);
  /** The selector and creation dialogs that are open, the topmost last. */
  private reporting: HTMLIonModalElement[] = [];

  showAccountRenameModal(options: Options<{ accName: string }>): Observable<string | undefined> {
    return this.opener.open(request('rename', options));
  }

  /** Gives the number of each account that the client confirms, and ends when the dialog is gone. */
  showAccountSelectorModal(
    options: Options<{
      accounts: readonly AccountListItem[];
      primaryText?: string;
      secondaryText?: string;
      newAccountModel?: AccountPreset | undefined;
    }>,
  ): Observable<number> {
    return this.openReporting(request('selector', options), 'onAccountSelected');
  }

  /** Gives the new account's number, or nothing when the client wants back, and ends when the dialog is gone. */
  showAccountCreationModal(
    options: Options<{ formData?: AccountPreset | undefined }>,
  ): Observable<number | undefined> {
    return this.openReporting(request('creation', options), 'onAccountCreated');
  }

  /** Gives the dialog as soon as it stands. */
  showDemoAccountModal(): Observable<HTMLIonModalElement> {
    return new Observable((subscriber) => {
      const opened = (modal: HTMLIonModalElement) =>
        modal.addEventListener('ionModalDidPresent', () => {
          subscriber.next(modal);
          subscriber.complete();
        });
      return this.opener
        .open({ ...request('demo', { modalClass: 'centered' }), opened })
        .pipe(ignoreElements())
        .subscribe(subscriber);
    });
  }

  showAccountListModal(
    options: Options<{
      moneyActionType: TransactionType;
      accounts: readonly AccountListItem[];
      selectedAccount: number | string;
    }>,
  ): Observable<AccountListItem | undefined> {
    return this.opener.open(request('list', options));
  }

  /**
   * The one account that is wanted of a selector or creation dialog, or nothing. The dialog is closed before its answer is
   * handed on, since the next one may open at once.
   */
  firstAccountOf(dialog: Observable<number | undefined>): Observable<number | undefined> {
    return dialog.pipe(
      take(1),
      concatMap((id) => (id ? timer(ACCOUNT_SETTLES).pipe(map(() => id)) : of(undefined))),
      tap(() => this.closeAccountsModal()),
      defaultIfEmpty(undefined),
    );
  }

  /** Closes the selector or creation dialog, whatever lies over it, and nothing when it is gone already. */
  closeAccountsModal(): void {
    void this.reporting.pop()?.dismiss();
  }

  /** A dialog that reports through the input of this name and stays until it is closed. */
  private openReporting<Report>(dialog: ModalRequest, callback: string): Observable<Report> {
    return new Observable<Report>((subscriber) =>
      this.opener
        .open({
          ...dialog,
          props: { ...dialog.props, [callback]: (report: Report) => subscriber.next(report) },
          opened: (modal) => {
            this.reporting.push(modal);
            void modal.onWillDismiss().then(() => {
              this.reporting = this.reporting.filter((other) => other !== modal);
            });
          },
        })
        .pipe(ignoreElements())
        .subscribe(subscriber),
    );
  }
}

const request = (name: keyof typeof dialogs, options: ModalOptions): ModalRequest => ({
  ...kitOptions(options),
  load: dialogs[name],
  props: options.props,
  classes: ['kx-modal', options.size, options.modalClass],
  resultWhen: 'closed',
});
