import { ChangeDetectionStrategy, Component, booleanAttribute, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import { CoreStoreService } from '@core/state/core-store.service';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';
import { injectClose } from '@ui/modal/own-modal';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';

/** What all dialogs of second factors have around their own part. Texts are translation keys. */
@Component({
  selector: 'kx-verification-frame',
  imports: [BackButtonComponent, IonButton, LoggerPopDirective, NotificationComponent, TranslatePipe],
  template: `
    <div class="flex min-h-13 shrink-0 items-center px-1 pt-(--ion-safe-area-top)" kxLoggerPop>
      <kx-back-button [label]="back()" (click)="close()" />
    </div>
    <div class="min-h-0 flex-1 overflow-x-hidden overflow-y-auto">
      <div class="mx-auto flex max-w-md flex-col gap-4 p-4">
        <h1 class="text-2xl">{{ header() | translate }}</h1>
        @if (description(); as key) {
          <p class="-mt-2 text-medium">{{ key | translate }}</p>
        }
        @if (notice(); as shown) {
          <kx-notification role="alert" [notification]="shown" />
        }
        <ng-content />
        @if (guestLink() && guestSessionAllowed()) {
          <ion-button fill="clear" (click)="continueAsGuest()">
            {{ 'components.login.ContinueAsGuest' | translate }}
          </ion-button>
        }
      </div>
    </div>
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VerificationFrameComponent {
  readonly back = input('components.app.pathToLogin');
  readonly header = input.required<string>();
  readonly description = input<string>();
  readonly notice = input<NotificationModel>();
  readonly guestLink = input(false, { transform: booleanAttribute });

  private readonly router = inject(Router);
  protected readonly guestSessionAllowed = toSignal(inject(CoreStoreService).guestSessionSupported$);
  protected readonly close = injectClose();

  protected continueAsGuest(): void {
    void this.router.navigate([AppRoutes.HOME]).finally(() => this.close());
  }
}
