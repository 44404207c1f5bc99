import { ChangeDetectionStrategy, Component, EventEmitter, Output, inject, input } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import { TranslatePipe } from '@ngx-translate/core';
import { IconButtonComponent } from '../icon-button/icon-button.component';
import { BoldPipe, ColorPipe, EscapePipe } from '../text/markup.pipes';

/** Texts are translation keys. */
export interface NotificationModel {
  severity: 'success' | 'error' | 'warn' | 'info';
  header?: string;
  headerParams?: Record<string, unknown>;
  text?: string;
  textParams?: Record<string, unknown>;
  actions?: readonly {
    actionText?: string;
    actionTextParams?: Record<string, unknown>;
    action: (notification: NotificationModel) => void;
  }[];
}

/** A banner inside a screen or a form. Whoever shows it drops it when it asks to be closed. */
@Component({
  selector: 'kx-notification',
  imports: [BoldPipe, ColorPipe, EscapePipe, IconButtonComponent, TranslatePipe],
  templateUrl: './notification.component.html',
  styleUrl: './notification.component.css',
  host: { role: 'status', 'animate.enter': 'notification_enter', 'animate.leave': 'notification_leave' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NotificationComponent {
  readonly notification = input.required<NotificationModel>();
  // knows whether anybody listens, which decides on the close icon
  @Output() readonly notificationClose = new EventEmitter<void>();
  protected readonly closeIcon = inject(COMMON_ICONS).close;
}
