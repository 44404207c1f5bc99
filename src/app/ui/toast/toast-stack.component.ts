import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import type { ShownToast, ToastConfig } from './toast-data';
import { ToastComponent } from './toast.component';

/** The toasts on screen, the newest at the bottom; a screen reader hears them from a region of their own. */
@Component({
  selector: 'kx-toast-stack',
  imports: [ToastComponent],
  template: `
    <div class="sr-only" role="status">
      @for (toast of toasts(); track toast.id) {
        <p>{{ toast.data.summary }} {{ toast.data.detail }}</p>
      }
    </div>
    <div class="ui-toast-bottom-center">
      @for (toast of toasts(); track toast.id) {
        <kx-toast
          [class.ui-toast-leaving]="toast.leaving"
          [data]="toast.data"
          [options]="options()"
          (closeEvent)="closed.emit(toast.id)"
        />
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToastStackComponent {
  readonly toasts = input.required<readonly ShownToast[]>();
  readonly options = input.required<ToastConfig>();
  readonly closed = output<number>();
}
