/*
 * Shows one toast and asks its owner to remove it, by closeEvent, when its time is up or it is
 * tapped. It does not remove itself: the owner reacts to the event.
 */
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  afterNextRender,
  inject,
  input,
  output,
} from '@angular/core';
import { stopEvent } from '@core/stop-event';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '../elements/ion-icon';
import type { ToastConfig, ToastData } from './toast-data';

@Component({
  selector: 'kx-toast',
  imports: [IonIcon],
  templateUrl: './toast.component.html',
  styleUrl: './toast.component.css',
  host: { class: 'ui-toast' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToastComponent {
  readonly data = input.required<ToastData>();
  readonly options = input.required<ToastConfig>();
  readonly closeEvent = output();
  protected readonly clearIcon = inject(COMMON_ICONS).clear;
  private timer?: ReturnType<typeof setTimeout>;

  constructor() {
    // Required inputs cannot be read in the constructor; after the first render they are set.
    afterNextRender(() => this.initTimeout());
    inject(DestroyRef).onDestroy(() => this.clearTimeout());
  }

  initTimeout(): void {
    if (this.data().sticky) return;
    // A missing timeout, and 0 as well, becomes 2000.
    this.timer = setTimeout(() => this.closeEvent.emit(), this.options().defaultTimeoutMs || 2000);
  }

  clearTimeout(): void {
    clearTimeout(this.timer);
  }

  closeItem(): void {
    // Otherwise the timer would emit a second time after a tap.
    this.clearTimeout();
    this.closeEvent.emit();
  }

  onCloseIconClick(event: Event): void {
    stopEvent(event);
    this.closeItem();
  }

  onMessageClick(event: Event): void {
    stopEvent(event);
    // With a close button a tap on the message is swallowed and the toast stays.
    if (!this.options().closeButton) this.closeItem();
  }
}
