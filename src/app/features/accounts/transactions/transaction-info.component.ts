/*
 * Shows one transaction, found by the id in the route, and lets the client confirm it, cancel it
 * or print an invoice for a deposit. Everything visible hangs on view, which joins the transaction
 * with the figures of its account and stays undefined until both are there; the template then
 * shows an error or a loader. `mode=new` in the query marks a transaction that has just been made
 * and changes the buttons. A cancellation asks first, then sends, then reloads the list; a failure
 * appears as a notice above the content.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  computed,
  effect,
  inject,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { Store } from '@ngrx/store';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { EMPTY, type Observable, filter, map, switchMap, take } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { answerOf } from '@core/network/answer-of';
import { WalletApi } from '@core/rest/apis';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import type { PersonalTransaction } from '@core/rest/wallet';
import { decimalText } from '@core/text/number-text';
import { COMMON_ICONS } from '@core/tokens';
import { selectAccountStats, selectCurrentAccountId, selectShownAccountId } from '@store/accounts/selectors';
import { loadTransactions } from '@store/transactions/actions';
import { selectTransactions, selectTransactionsMissing } from '@store/transactions/selectors';
import { selectPersonalInfo } from '@store/verification/selectors';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { injectSendOnce } from '@ui/actions/send-once';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { failureNotice } from '@ui/forms/server-errors';
import { DetailComponent } from '@ui/lists/detail.component';
import { ModalService } from '@ui/modal/modal.service';
import { PageComponent } from '@ui/page/page.component';
import { ScrollToDirective } from '@ui/scroll/scroll-to.directive';
import { ErrorComponent, retrying } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';
import { CopyClipboardComponent } from '@ui/toast/copy-clipboard.component';
import { TransactionInvoiceService } from '../invoice/transaction-invoice.service';
import { MoneyOperationsModalService, historyRoute } from '../money/money-operations-modal.service';
import { type Row, contentOf, sideOf } from './model';
import { TransactionConfirmComponent } from './transaction-confirm.component';

/**
 * Common start of the keys about a cancellation, used for the question, the request and the
 * message afterwards.
 */
const cancelled = 'lk2.transactions.modal.cancelled';
/**
 * Chosen by the type of the transaction. `new` and `known` label the same main button: the first
 * just after the transaction was made, the second when it is opened later.
 */
const texts = {
  deposit: {
    header: 'lk2.transactions.deposit.header',
    cancel: `${cancelled}.confirm`,
    new: 'lk2.transactions.deposit.proceed',
    known: 'lk2.transactions.deposit.pay',
  },
  withdraw: {
    header: 'lk2.transactions.withdraw.confirmation',
    cancel: 'utils.cancel',
    new: 'utils.confirm',
    known: 'utils.back',
  },
};
/**
 * The message after a successful cancellation; closing it leads to the home screen.
 */
const cancelledInfo = {
  titleText: `${cancelled}.header`,
  titleColor: 'dark',
  titleClass: 'text-1.5xl text-left font-medium mb-4',
  descriptionText: `${cancelled}.desc`,
  descriptionColor: 'medium',
  descriptionClass: 'text-sm mb-4',
  buttonText: 'utils.ok',
  buttonLabelClass: 'lowercase first-letter:uppercase',
};

/** One deposit or withdrawal, in the currency of the account that it belongs to. */
@Component({
  selector: 'kx-transaction-info',
  imports: [
    BackButtonComponent,
    BusyLabelComponent,
    CopyClipboardComponent,
    DetailComponent,
    ErrorComponent,
    IonButton,
    LoaderComponent,
    NotificationComponent,
    PageComponent,
    ProcessingActionDirective,
    ScrollToDirective,
    TranslatePipe,
  ],
  providers: [TransactionInvoiceService],
  template: `
    <kx-page>
      <kx-back-button back label="utils.back" (click)="goToHistory()" />
      @if (isMissing()) {
        <kx-error class="m-auto" [model]="retry" />
      } @else if (!view()) {
        <kx-loader class="m-auto" />
      }
      @if (failure(); as notice) {
        <kx-notification [kxScrollTo]="true" [notification]="notice" />
      }
      @if (view(); as view) {
        <h1 class="text-2xl">{{ view.texts.header | translate }}</h1>
        @if (view.isDeposit) {
          <h2>{{ 'lk2.transactions.common.pay-details' | translate }}</h2>
        } @else {
          @for (row of view.section0; track $index) {
            <div class="wrap-anywhere">
              <p class="text-sm text-medium">{{ row.label }}</p>
              <p>
                {{ row.value }} <span class="ml-2 text-medium">{{ row.addValue }}</span>
              </p>
            </div>
          }
        }
        <div class="kx-card px-4 py-1">
          @for (row of view.isDeposit ? view.section0 : view.section1; track $index) {
            <kx-detail [label]="row.label"
              ><span [class.font-semibold]="$last">{{ row.value }}</span></kx-detail
            >
          }
        </div>
        @if (view.isDeposit) {
          <section class="kx-card flex flex-col gap-3 p-4">
            <h2>{{ 'lk2.transactions.bank.header' | translate }}</h2>
            @for (row of view.section1; track $index) {
              <div>
                <p class="text-sm text-medium">{{ row.label }}</p>
                <kx-copy-clipboard
                  iconClass="size-5 shrink-0"
                  textClass="mr-2 flex-1 wrap-anywhere"
                  [icon]="icons.copy_action"
                  [text]="row.value"
                />
              </div>
            }
          </section>
          @for (note of [0, 1, 2]; track note) {
            <p class="text-sm text-medium">{{ 'lk2.transactions.deposit.info.' + note | translate }}</p>
          }
        }
      }
      <ng-container actions>
        @if (view(); as view) {
          @if (view.isDeposit && view.isNew) {
            <ion-button expand="block" fill="outline" [kxProcessingAction]="printInvoice">{{
              'lk2.transactions.deposit.invoice' | translate
            }}</ion-button>
          } @else if (view.transaction.status === 'not_performed') {
            <ion-button
              #cancel="kxProcessing"
              expand="block"
              fill="outline"
              [kxProcessingAction]="cancelTransaction"
              [kxProcessingData]="view"
            >
              <kx-busy-label [isBusy]="cancel.isBusy()" [label]="view.texts.cancel" />
            </ion-button>
          }
          <ion-button expand="block" [kxProcessingAction]="transactionConfirm">{{
            (view.isNew ? view.texts.new : view.texts.known) | translate
          }}</ion-button>
        }
      </ng-container>
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TransactionInfoComponent {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly wallet = inject(WalletApi);
  private readonly modals = inject(ModalService);
  private readonly translations = inject(TranslateService);
  private readonly transactionService = inject(MoneyOperationsModalService);
  private readonly transactionInvoiceService = inject(TransactionInvoiceService);
  private readonly sendOnce = injectSendOnce();
  /**
   * printInvoice runs on a click, outside an injection context, so it has to hand this to
   * takeUntilDestroyed.
   */
  private readonly destroyRef = inject(DestroyRef);
  /**
   * requireSync leaves undefined out of the type. It holds because the route emits its current
   * parameters on subscription; a source that emits later would throw here.
   */
  private readonly params = toSignal(inject(ActivatedRoute).paramMap, { requireSync: true });
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap, { requireSync: true });
  private readonly transactions = this.store.selectSignal(selectTransactions);
  /**
   * Looked up by the number of the account, while transactions carry it as text.
   */
  private readonly stats = this.store.selectSignal(selectAccountStats);

  protected readonly icons = inject(COMMON_ICONS);
  protected readonly isMissing = this.store.selectSignal(selectTransactionsMissing);
  protected readonly retry = retrying(() => this.store.dispatch(loadTransactions()));
  /**
   * Holds the text of the last failed cancellation, and is emptied when the next one is confirmed.
   */
  protected readonly failure = signal<NotificationModel | undefined>(undefined);
  /**
   * The one source for the template and the actions. As a computed signal it follows the route,
   * the query, the transactions and the statistics, so a reload after a cancellation brings the
   * new status without further code.
   */
  protected readonly view = computed(() => {
    // An absent id becomes '', so the lookup always has a string.
    const transaction = this.transactions()?.get(this.params().get('id') ?? '');
    const account = transaction && sideOf(transaction)?.account;
    // Without an account this asks for NaN; the check below then ends the matter in any case.
    const stats = this.stats().get(Number(account));
    // Statistics may come later than the transactions. Until then there is no currency or balance
    // to show, so the view waits for them rather than giving half of its figures.
    if (!transaction || !account || !stats) return undefined;
    const figures = { currency: stats.accountCurrency ?? '', balance: decimalText(stats.balance) };
    // instant() gives the text at once, as a computed value cannot wait for a stream. The result
    // may be undefined when the transaction lacks the part for its type, and the view is then
    // undefined too.
    const content = contentOf(transaction, figures, (key) => this.translations.instant(key));
    const isNew = this.query().get('mode') === 'new';
    return (
      content && {
        ...content,
        transaction,
        account,
        currency: figures.currency,
        isNew,
        isDeposit: transaction.type === 'deposit',
        texts: texts[transaction.type],
      }
    );
  });

  constructor() {
    const current = this.store.selectSignal(selectCurrentAccountId);
    const shown = this.store.selectSignal(selectShownAccountId);
    // The comparison with false is deliberate: before the first load the expression is undefined,
    // and a plain negation would send the client away while the list is still coming. replaceUrl
    // takes this address out of the history, so that going back does not lead to it and straight
    // away again.
    effect(() => {
      // none of this account's; while the client moves to another one, the list is still that of the former
      if (current() === shown() && this.transactions()?.has(this.params().get('id') ?? '') === false)
        void this.router.navigate(historyRoute, { replaceUrl: true });
    });
  }

  protected goToHistory(): Promise<boolean> {
    return this.router.navigate(historyRoute);
  }

  /**
   * Only a new withdrawal goes on to the success step. A new deposit, like a transaction opened
   * from the history, leads to the list, as does the case of no view.
   */
  protected readonly transactionConfirm = (): Promise<unknown> =>
    this.view()?.isNew && !this.view()?.isDeposit
      ? this.transactionService.proceedToSuccess()
      : this.goToHistory();

  /**
   * The directive passes in the view as it was at the click, so the question and the request
   * concern the same transaction even if the signal changes meanwhile. The steps are awaited one
   * after the other, which keeps the button busy for as long as the promise is open.
   */
  protected readonly cancelTransaction = async (view: {
    transaction: PersonalTransaction;
    account: string;
    confirmationContent: Row[];
  }): Promise<void> => {
    const confirmText = `${cancelled}.confirm`;
    const props = { items: view.confirmationContent, confirmText };
    // Anything but true ends it here, before a request is made and before an older notice is
    // removed.
    if (!(await answerOf(this.modals.showModalCommon<boolean>(TransactionConfirmComponent, { props }))))
      return;
    this.failure.set(undefined);
    const { id } = view.transaction;
    // The pipe reduces the answer to true, since its content is not used. The outcome is read
    // below: 'done' for success, otherwise a text if there is one to show.
    const outcome = await this.sendOnce({
      request: this.wallet.cancelTransaction({ id, account: view.account }).pipe(
        unwrapRestResponse(),
        map(() => true),
      ),
      isWeb: true,
      // The store still holds the old status, so the list is loaded again.
      onDone: () => this.store.dispatch(loadTransactions()),
      name: confirmText,
      done: `${cancelled}.header`,
    });
    if (outcome?.state === 'done') {
      // Navigation waits until the message has been answered; going first would leave the message
      // over another screen.
      await answerOf(this.modals.showInfoModal({ props: { info: cancelledInfo } }));
      await this.router.navigate([AppRoutes.HOME]);
    } else if (outcome?.text) {
      // Without a text no notice is set, and the screen stays as it was.
      this.failure.set(failureNotice(outcome.text));
    }
  };

  /**
   * Waits for the personal data, which may not be loaded yet, and takes it once, so a later change
   * of the data does not make a second invoice. takeUntilDestroyed stands before switchMap and
   * therefore ends only this wait, not an invoice already being made.
   */
  protected readonly printInvoice = (): Observable<unknown> =>
    this.store.select(selectPersonalInfo).pipe(
      filter(Boolean),
      take(1),
      takeUntilDestroyed(this.destroyRef),
      switchMap((person) => {
        // Read when the personal data has come and not at the click, so the invoice uses the
        // transaction as it is then.
        const view = this.view();
        const deposit = view?.transaction.deposit;
        // EMPTY completes at once without a value, so the action ends quietly when there is no
        // deposit to print.
        if (!view || !deposit) return EMPTY;
        const { transaction, currency } = view;
        return this.transactionInvoiceService.generateInvoice(
          { ...deposit, id: transaction.id, currency },
          person,
        );
      }),
    );
}
