/*
 * Shows the logged lines from the store as a live list, in the order the selector gives them, with
 * a header button that closes the page. A line without a time is shown without one.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { textOf } from '@core/log/logger.service';
import { selectLogs } from '@core/state/selectors';
import { dayjs } from '@core/text/dates';
import { COMMON_ICONS } from '@core/tokens';
import { HeaderComponent } from '../header/header.component';
import { injectClose } from '../modal/own-modal';

/** What the app has logged lately, the newest on top. */
@Component({
  selector: 'kx-log-list',
  imports: [HeaderComponent],
  template: `
    <kx-header [leftIcon]="back" />
    <ol class="flex-1 overflow-auto p-2 font-mono text-xs wrap-anywhere">
      @for (line of lines(); track line) {
        <li class="border-b border-line py-1">
          [{{ line.level }}]
          @if (line.time) {
            {{ dayjs(line.time).format('HH:mm:ss.SSS') }}
          }
          {{ textOf(line.content) }}
        </li>
      }
    </ol>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LogListComponent {
  /**
   * Asked for in a field initializer because injection works only while the component is being
   * created.
   */
  private readonly close = injectClose();
  protected readonly lines = inject(Store).selectSignal(selectLogs);
  /**
   * A template reaches members of its class, not imports, hence this field and the next.
   */
  protected readonly textOf = textOf;
  protected readonly dayjs = dayjs;
  protected readonly back = {
    path: inject(COMMON_ICONS).back,
    color: 'medium',
    action: () => this.close(),
  };
}
