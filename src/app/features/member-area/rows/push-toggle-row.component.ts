/*
 * Shows the phone's notification permission as a switch that can only be turned on. The phone is
 * the source of truth: it is asked at the start, after each attempt to enable, and whenever the
 * app becomes active, and its answer sets the signal behind the switch.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, signal } from '@angular/core';
import { firstValueFrom } from 'rxjs';
import { App } from '@core/phone';
import { PUSH_NOTIFICATIONS } from '@core/tokens';
import { settingSwitch } from '../switches/setting-switch';
import { SwitchRowComponent } from './switch-row.component';

/** Whether the phone shows the app's notifications. They are switched off in the phone's own settings. */
@Component({
  selector: 'kx-push-toggle-row',
  imports: [SwitchRowComponent],
  template: `
    <kx-switch-row
      label="more.profile.push_label"
      [checked]="push.isOn()"
      [disabled]="push.isOn()"
      [explanation]="push.isOn() ? 'more.profile.push_enabled' : 'more.profile.push_disabled'"
      (switched)="push.set($event)"
    />
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PushToggleRowComponent {
  private readonly notifications = inject(PUSH_NOTIFICATIONS);
  private readonly isAllowed = signal(false);

  /**
   * The signal isn't set from the wish itself. The phone is asked after the attempt, so a refusal
   * leaves the switch off.
   */
  protected readonly push = settingSwitch(this.isAllowed, async () => {
    await this.notifications.proceedToEnablePushAgain();
    await this.askPhone();
  });

  constructor() {
    void this.askPhone();
    // The client may have changed the permission in the phone's settings, and returning from there
    // makes the app active again.
    const listener = App.addListener('appStateChange', ({ isActive }) => {
      if (isActive) void this.askPhone();
    });
    // Registration is asynchronous, so the removal waits for the handle. This also covers a row
    // that is destroyed before the handle has arrived.
    inject(DestroyRef).onDestroy(() => void listener.then((handle) => handle.remove()));
  }

  private async askPhone(): Promise<void> {
    this.isAllowed.set(await firstValueFrom(this.notifications.isNotificationEnabledAndVisible()));
  }
}
