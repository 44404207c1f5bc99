import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IonIcon } from '@ui/elements/ion-icon';
import { ColorPipe } from '@ui/text/markup.pipes';

/** In place of the app when it is started without a network. */
@Component({
  selector: 'kx-connection-down',
  imports: [ColorPipe, IonIcon, TranslatePipe],
  template: `
    <ion-icon aria-hidden="true" class="h-10 w-40" src="assets/icons/logo.svg" />
    <div class="flex flex-1 flex-col items-center justify-center gap-3">
      <ion-icon
        aria-hidden="true"
        class="mb-4 size-40 text-medium"
        src="assets/connection-notify/no_internet.svg"
      />
      <h1 class="text-xl">{{ 'utils.internet.no-connection.primary' | translate }}</h1>
      <p [innerHTML]="'utils.internet.no-connection.secondary' | translate | kxColor"></p>
    </div>
  `,
  host: { class: 'ion-page items-center gap-6 p-6 pt-[calc(var(--ion-safe-area-top)+2rem)] text-center' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ConnectionDownComponent {}
