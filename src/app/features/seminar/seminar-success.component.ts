import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';
import { MultilinePipe } from '@ui/text/markup.pipes';

@Component({
  selector: 'kx-seminar-success-modal',
  imports: [IonButton, IonIcon, MultilinePipe, RouterLink, TranslatePipe],
  template: `
    <main class="kx-column flex flex-col gap-4 p-4 text-center">
      <ion-icon aria-hidden="true" class="kx-status-picture mx-auto mt-auto" [src]="picture" />
      <h1 class="text-2xl">{{ 'seminar.predef.form.success.header' | translate }}</h1>
      <div
        class="mb-auto text-medium"
        [innerHTML]="'seminar.predef.form.success.body' | translate | kxMultiline"
      ></div>
      <ion-button routerLink="/">{{ 'seminar.predef.form.success.button' | translate }}</ion-button>
    </main>
  `,
  host: { class: 'flex flex-1 overflow-auto pb-(--ion-safe-area-bottom)' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SeminarSuccessComponent {
  protected readonly picture = inject(COMMON_ICONS).seminar_success;
}
