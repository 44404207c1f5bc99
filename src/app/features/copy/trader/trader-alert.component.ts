/*
 * Turns the reason why an account can't be used into a notice with actions, and carries those
 * actions out. The notice is a computed signal over the alert and the investor info. Actions that
 * end in another account go through the dialogs subject, whose single subscription switches the
 * account and then tells the parent; deposit and transfer are opened directly and bypass it.
 */
import { ChangeDetectionStrategy, Component, ErrorHandler, computed, inject, input } from '@angular/core';
import { type Observable, Subject, exhaustMap, filter, switchMap } from 'rxjs';
import { reportFailure } from '@core/errors/end-on-failure';
import { PHONE } from '@core/phone';
import { TandixBlockReason as Reason, type TraderInvestorInfo } from '@store/copy/model';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';
import { APPLICABLE_ACCOUNTS } from '../applicable-accounts.service';
import { CopyActionService } from '../copy-action.service';

/** Why the account in use won't do, and the ways out. */
@Component({
  selector: 'kx-trader-alert',
  imports: [NotificationComponent],
  template: `
    @if (notificationModel(); as notice) {
      <kx-notification [notification]="notice" />
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TraderAlertComponent {
  readonly traderId = input.required<number>();
  readonly traderAlert = input<Reason>();
  readonly investorInfo = input<TraderInvestorInfo>();
  /** No output: each new connection builds a card anew, while the dialog over it stays open. */
  readonly accountChanged = input.required<(accountId: number) => unknown>();

  private readonly actionService = inject(CopyActionService);
  private readonly applicableAccounts = inject(APPLICABLE_ACCOUNTS);
  private readonly isPhone = inject(PHONE).isNative;
  /** One at a time, however often the client taps. */
  private readonly dialogs = new Subject<Observable<number | undefined>>();

  /**
   * Reasons not listed, and no reason at all, give undefined, and the template then shows nothing.
   */
  protected readonly notificationModel = computed((): NotificationModel | undefined => {
    switch (this.traderAlert()) {
      case Reason.ACCOUNTGROUPBLOCKED:
        // in a browser the blocked button says enough
        return this.isPhone
          ? { severity: 'warn', text: 'tandix.alerts.account-group-restricted' }
          : undefined;
      // These three share one notice; the offer case differs only later, in the text that
      // chooseAccount passes on.
      case Reason.DEMOACCOUNTBLOCKED:
      case Reason.NETTINGACCOUNTBLOCKED:
      case Reason.OFFERACCOUNTBLOCKED:
        return this.otherAccountNotice();
      case Reason.NOTENOUGHFUNDS:
        return this.fundsNotice();
      default:
        return undefined;
    }
  });

  constructor() {
    const errors = inject(ErrorHandler);
    // While one dialog's stream is running, exhaustMap ignores further ones instead of queueing
    // them. The subscription isn't bound to the component's life, so an answer that arrives after
    // the card is gone is still handled.
    this.dialogs
      .pipe(
        exhaustMap((dialog) => dialog.pipe(reportFailure(errors))),
        filter(Boolean),
      )
      .subscribe((accountId) => {
        // Reached only with a truthy id, so a dialog that gives undefined changes nothing. The
        // account is switched before the parent hears of it.
        this.actionService.changeAccount(accountId);
        this.accountChanged()(accountId);
      });
  }

  private otherAccountNotice(): NotificationModel {
    return {
      severity: 'warn',
      text: 'tandix.alerts.demo-hedge-not-allowed',
      actions: [
        {
          actionText: 'tandix.actions.create-new-acc',
          // The stream is made on every tap but subscribed to only if no other is running.
          action: () => this.dialogs.next(this.actionService.createNewAccount()),
        },
        { actionText: 'tandix.actions.change-acc', action: () => this.dialogs.next(this.chooseAccount()) },
      ],
    };
  }

  /**
   * Asks for the accounts that suit this trader and offers them for choice. If the list is empty
   * there is nothing to choose from, and the client is led to create an account instead.
   */
  private chooseAccount(): Observable<number | undefined> {
    // Read at the time of the tap, so it follows the alert that is showing then.
    const isForOffer = this.traderAlert() === Reason.OFFERACCOUNTBLOCKED;
    const text = isForOffer ? 'tandix.validations.change-acc-offer-modal-primary' : undefined;
    return this.applicableAccounts
      .getApplicableAccounts(this.traderId())
      .pipe(
        switchMap((accounts) =>
          accounts.length
            ? this.actionService.changeAccounts(accounts, text)
            : this.actionService.createNewAccount(),
        ),
      );
  }

  /**
   * Called within notificationModel, so the read of investorInfo is tracked there and new amounts
   * produce a new notice. Without that info the account id is 0 and both amounts are undefined.
   */
  private fundsNotice(): NotificationModel {
    const { accountId = 0, equityUsd, minEquityUsd } = this.investorInfo() ?? {};
    return {
      severity: 'warn',
      text: 'tandix.alerts.not-enough-funds',
      textParams: { equity_usd: equityUsd?.value, min_equity_usd: minEquityUsd?.value },
      actions: [
        {
          actionText: 'more.operations.deposit',
          action: () => void this.actionService.openDeposit(accountId),
        },
        {
          actionText: 'more.operations.transfer',
          action: () => void this.actionService.openTransfer(accountId),
        },
      ],
    };
  }
}
