/*
 * Offers to turn push notifications on, in a notice that the subscriptions page places above its
 * sections. It starts hidden and can appear only in the native app, once both the stored choice
 * and the push state have been read. Turning on is handed to the push service, while putting it
 * off hides the notice and stores that choice.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { combineLatest } from 'rxjs';
import { PHONE } from '@core/phone';
import { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';
import { PUSH_NOTIFICATIONS } from '@core/tokens';
import { type NotificationModel, NotificationComponent } from '@ui/status/notification.component';

const SHOW_ALERT = StorageKeys.SHOW_PUSH_SUBSCRIPTIONS_ALERT;

/** On a phone that gets no pushes: that is how a follower learns of changed conditions. */
@Component({
  selector: 'kx-push-alert',
  imports: [NotificationComponent],
  template: `
    @if (isShown()) {
      <kx-notification class="mx-4 mt-4" [notification]="notice" />
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PushAlertComponent {
  private readonly push = inject(PUSH_NOTIFICATIONS);
  private readonly storage = inject(StorageService);

  protected readonly isShown = signal(false);
  protected readonly notice: NotificationModel = {
    severity: 'warn',
    text: 'tandix.alerts.subscription-change-condition-full',
    actions: [
      { actionText: 'tandix.actions.turn-on', action: () => void this.push.proceedToEnablePushAgain() },
      { actionText: 'tandix.actions.ok-later', action: () => this.dismiss() },
    ],
  };

  constructor() {
    if (!inject(PHONE).isNative) return;
    // Only a stored false silences the notice; with nothing stored it counts as wanted. So null
    // with pushes off shows it, and false hides it whatever the push state.
    combineLatest([this.storage.getItem<boolean>(SHOW_ALERT), this.push.isNotificationEnabledAndVisible()])
      .pipe(takeUntilDestroyed())
      .subscribe(([isWanted, mayPush]) => this.isShown.set(isWanted !== false && !mayPush));
  }

  private dismiss(): void {
    // The notice goes at once and does not wait for the write to finish.
    this.isShown.set(false);
    this.storage.setItem(SHOW_ALERT, false).subscribe();
  }
}
