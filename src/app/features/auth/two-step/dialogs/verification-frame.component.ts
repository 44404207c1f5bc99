/*
 * Lays a page around the content that a dialog projects into it: a back button, a heading, an
 * optional notice above the content and an optional button for guests below it. The button for
 * guests needs both the caller's wish and the store's permission. Both ways out end in the same
 * close function: back calls it at once, the way of a guest goes to the home route first.
 */
import { ChangeDetectionStrategy, Component, booleanAttribute, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import { CoreStoreService } from '@core/state/core-store.service';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { injectClose } from '@ui/modal/own-modal';
import { PageComponent } from '@ui/page/page.component';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';

/** What all dialogs of second factors have around their own part. Texts are translation keys. */
@Component({
  selector: 'kx-verification-frame',
  imports: [BackButtonComponent, IonButton, NotificationComponent, PageComponent, TranslatePipe],
  template: `
    <kx-page plain [description]="description()" [heading]="header()">
      <kx-back-button back [label]="back()" (click)="close()" />
      @if (notice(); as shown) {
        <kx-notification role="alert" [notification]="shown" />
      }
      <ng-content />
      @if (guestLink() && guestSessionAllowed()) {
        <ion-button fill="clear" (click)="continueAsGuest()">
          {{ 'components.login.ContinueAsGuest' | translate }}
        </ion-button>
      }
    </kx-page>
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VerificationFrameComponent {
  readonly back = input('components.app.pathToLogin');
  readonly header = input.required<string>();
  readonly description = input<string>();
  readonly notice = input<NotificationModel>();
  /**
   * The bare attribute is enough to switch it on, as booleanAttribute turns an empty string into
   * true and the text "false" into false.
   */
  readonly guestLink = input(false, { transform: booleanAttribute });

  private readonly router = inject(Router);
  /**
   * Undefined until the store has answered, which counts as no, so the button stays hidden for
   * that long.
   */
  protected readonly guestSessionAllowed = toSignal(inject(CoreStoreService).guestSessionSupported$);
  protected readonly close = injectClose();

  protected continueAsGuest(): void {
    // The dialog stays open until the router has settled, and closes even if the navigation was
    // cancelled or failed.
    void this.router.navigate([AppRoutes.HOME]).finally(() => this.close());
  }
}
