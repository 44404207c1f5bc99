/*
 * Shows the dialog that sends the client to the app store. The kind of update picks the texts and
 * decides whether there is a button to skip it. A tap on the update button tries to open the
 * store: success closes the dialog, failure keeps it open with a message.
 */
import { ChangeDetectionStrategy, Component, inject, input, signal } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { injectClose } from '@ui/modal/own-modal';
import { injectAttempt } from '../platform/attempt';
import { APP_STORE } from './app-store';

/** A major update is demanded, a minor one offered. */
export type Upgrade = 'major' | 'minor';

/**
 * The kind becomes part of the translation keys, as in 'components.app.update.major.header', so a
 * new kind needs texts of its own.
 */
@Component({
  selector: 'kx-app-update',
  imports: [IonButton, TranslatePipe],
  template: `
    <div
      class="mx-auto flex size-full max-w-md flex-col gap-2 overflow-auto p-6 pt-[calc(var(--ion-safe-area-top)+1.5rem)] text-center md:justify-center"
    >
      <div class="flex flex-1 flex-col items-center justify-center gap-3 pb-6 md:flex-none">
        <img alt="" class="mb-3 h-42 w-56" [src]="picture" />
        <h1 class="text-2xl">{{ 'components.app.update.' + upgrade() + '.header' | translate }}</h1>
        <p class="text-medium">{{ 'components.app.update.' + upgrade() + '.body' | translate }}</p>
      </div>
      @if (hasFailed()) {
        <p class="pb-2 text-sm text-danger" role="alert">
          {{ 'components.app.update.no-store' | translate }}
        </p>
      }
      <ion-button expand="block" id="openUpdate" (click)="update()">
        {{ 'components.app.update.buttons.update' | translate }}
      </ion-button>
      @if (upgrade() === 'minor') {
        <ion-button expand="block" fill="clear" id="skipUpdate" (click)="close()">
          {{ 'components.app.update.buttons.skip' | translate }}
        </ion-button>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AppUpdateComponent {
  readonly upgrade = input<Upgrade>('minor');
  protected readonly picture = inject(COMMON_ICONS).app_update;
  /**
   * Nothing sets it back to false: the message stays through further tries until one succeeds and
   * closes the dialog.
   */
  protected readonly hasFailed = signal(false);
  private readonly appStore = inject(APP_STORE);
  protected readonly close = injectClose();
  private readonly attempt = injectAttempt();

  /** Whoever comes back from the store without the update is asked again. */
  protected async update(): Promise<void> {
    // Opening the store yields no value, so true is put in its place to tell success from a falsy
    // outcome.
    const isOpened = await this.attempt('App store:', () => this.appStore.openAppStore().then(() => true));
    if (isOpened) this.close();
    else this.hasFailed.set(true);
  }
}
