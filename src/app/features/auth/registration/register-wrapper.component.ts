/*
 * Shows a loader until the session's identity is known, then one of the two registration forms,
 * depending on isLK2.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { take } from 'rxjs';
import { CoreStoreService } from '@core/state/core-store.service';
import { LoaderComponent } from '@ui/status/loader.component';
import { Lk2RegisterComponent } from './lk2-register.component';
import { RegisterComponent } from './register.component';

/** The first identity decides on the form: the login that follows a registration must not swap it. */
@Component({
  selector: 'kx-register-wrapper',
  imports: [Lk2RegisterComponent, LoaderComponent, RegisterComponent],
  template: `
    @if (identity(); as known) {
      @if (known.isLK2) {
        <kx-lk2-register />
      } @else {
        <kx-register />
      }
    } @else {
      <kx-loader class="m-auto" />
    }
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RegisterWrapperComponent {
  /**
   * The signal is undefined until the first value comes, which keeps the loader up. After take(1)
   * the stream is complete and the signal holds that value for the component's life.
   */
  protected readonly identity = toSignal(inject(CoreStoreService).sessionIdentityInfo$.pipe(take(1)));
}
