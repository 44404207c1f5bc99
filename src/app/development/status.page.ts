/*
 * Shows who is logged in, or a text about connecting until that is known. Two store selectors are
 * read as signals and joined into one value, and the template chooses its text by whether that
 * value is there.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { selectConnectionStatus, selectIdentity } from '@core/state/selectors';
import { ConnectionStatus } from '@core/state/connection-status';
import { HeaderComponent } from '@ui/header/header.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';

@Component({
  selector: 'kx-status',
  imports: [HeaderComponent, LoggerPopDirective, TranslatePipe],
  template: `
    <kx-header kxLoggerPop><h1 class="text-center text-lg">Orvexa</h1></kx-header>
    <main class="flex flex-1 items-center justify-center p-4 text-medium">
      @if (login(); as login) {
        {{ 'utils.connected.as' | translate: { login } }}
      } @else {
        {{ 'utils.establishing.connection' | translate }}
      }
    </main>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StatusPage {
  private readonly store = inject(Store);
  private readonly status = this.store.selectSignal(selectConnectionStatus);
  private readonly identity = this.store.selectSignal(selectIdentity);
  /**
   * An identity alone isn't enough: while the status is anything but Ready the result is
   * undefined, even if a login is already in the store.
   */
  protected readonly login = computed(() =>
    this.status() === ConnectionStatus.Ready ? this.identity()?.login : undefined,
  );
}
