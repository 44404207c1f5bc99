import { ChangeDetectionStrategy, Component } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';

/** Keeps the room of the figures above the lists. */
@Component({
  selector: 'kx-stats-loading',
  imports: [IonSpinner, TranslatePipe],
  template: `
    <ion-spinner
      class="my-auto"
      color="medium"
      name="crescent"
      [attr.aria-label]="'utils.loading' | translate"
    />
    <span class="mb-1.5 h-1 w-9 rounded-full bg-line"></span>
  `,
  host: { class: 'flex h-19 flex-col items-center' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class StatsLoadingComponent {}
