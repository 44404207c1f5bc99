/*
 * Asks the client to confirm that a subscription is to be paused or ended, then sends the new
 * status. The kind picks a row with the colors, the status to send and the statuses it may start
 * from, and is also part of the translation keys. The dialog around it lets a confirmation through
 * only while it is idle and not outdated. After a success it closes; after a failure it stays open
 * with the notice.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { fill } from '@core/codec/record';
import { COMMON_ICONS } from '@core/tokens';
import { CopyTradeSubscription } from '@sdk/trading/copy-trade';
import { CopyTradeStatus } from '@sdk/trading/enums';
import { IonIcon } from '@ui/elements/ion-icon';
import { ColorPipe } from '@ui/text/markup.pipes';
import { CopyActionService } from '../copy-action.service';
import { CopyStoreService } from '../copy-store.service';
import { type Saved, Saving } from '../dialog/saving';
import { SavingDialogComponent } from '../dialog/saving-dialog.component';
import { outdatedText } from './subscription';

const { Active, Paused, Unset } = CopyTradeStatus;

/** `from` are the statuses that it changes to `status`. */
const kinds = {
  pause: { from: [Active], status: Paused, color: 'primary', titleClass: 'text-primary' },
  unsubscribe: { from: [Active, Paused], status: Unset, color: 'danger', titleClass: 'text-danger' },
};

/**
 * A further kind also needs its texts, since the template builds the key of the button and that of
 * the warning from its name.
 */
export type StopKind = keyof typeof kinds;

/** Says what becomes of the copies before a subscription is paused or ended. */
@Component({
  selector: 'kx-stop-following',
  imports: [ColorPipe, IonButton, IonIcon, SavingDialogComponent, TranslatePipe],
  template: `
    @let key = 'tandix.subscribe.' + kind();
    <kx-saving-dialog
      confirmsOnEnter
      fill="outline"
      [confirmText]="key"
      [outdated]="outdated()"
      [saving]="saving"
      (confirmed)="confirm()"
    >
      <div class="m-auto flex max-w-sm flex-col items-center gap-3 text-center">
        <ion-icon aria-hidden="true" class="kx-icon-biggest" [color]="row().color" [src]="icons.attention" />
        <h1 class="text-2xl" [class]="row().titleClass">{{ 'memberArea.totp.attention' | translate }}</h1>
        <p [innerHTML]="key + '_warning' | translate | kxColor"></p>
      </div>
      <ion-button below expand="block" [color]="row().color" (click)="saving.close()">
        {{ 'utils.back' | translate }}
      </ion-button>
    </kx-saving-dialog>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StopFollowingComponent {
  readonly kind = input.required<StopKind>();
  readonly traderId = input.required<number>();
  readonly investorId = input.required<number>();
  /**
   * Gets a promise as soon as the request is sent, which gives undefined if the change isn't known
   * to be saved.
   */
  readonly onSend = input.required<(saved: Saved<CopyTradeSubscription>) => void>();

  protected readonly row = computed(() => kinds[this.kind()]);
  protected readonly icons = inject(COMMON_ICONS);
  /**
   * Made in a field, where inject works. The input is handed over unread, because a required input
   * has no value yet at this point; Saving reads it when it sends.
   */
  protected readonly saving = new Saving(this.onSend, 'error.lk.errors/global_error');
  private readonly actionService = inject(CopyActionService);
  private readonly shown = inject(CopyStoreService).copyTraderInfo;
  /**
   * Follows the store while the dialog is open: if the subscription gets paused elsewhere, a pause
   * no longer starts from an allowed status, but an unsubscribe still does.
   */
  protected readonly outdated = computed(() =>
    outdatedText(this.shown(), { traderId: this.traderId(), investorId: this.investorId() }, this.row().from),
  );

  protected async confirm(): Promise<void> {
    const pair = { trader: this.traderId(), investor: this.investorId() };
    // Pausing and ending go out as a subscription too, with just the pair and the new status set
    // here. The same object serves as the result that onSend's promise gives after a success.
    const request = fill(CopyTradeSubscription, { ...pair, status: this.row().status });
    const name = `tandix.subscribe.${this.kind()}`;
    // False also when the client has left, in which case there is nothing to close.
    if (await this.saving.send(name, this.actionService.createSubscription(request), request))
      this.saving.close();
  }
}
