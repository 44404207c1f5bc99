import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonBackButton } from '@ionic/angular/ion-back-button';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';

export interface NavigateBackModel {
  /** A translation key. */
  text: string;
  /** Where to go when there is no page to go back to. */
  defaultRoute: string;
}

@Component({
  selector: 'kx-navigate-back',
  imports: [IonBackButton, TranslatePipe],
  template: `
    <ion-back-button
      class="kx-back-button block"
      [defaultHref]="data().defaultRoute"
      [icon]="backIcon"
      [text]="data().text | translate"
    />
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NavigateBackComponent {
  readonly data = input<NavigateBackModel>({ text: 'Back', defaultRoute: 'watchlists' });
  protected readonly backIcon = inject(COMMON_ICONS).back;
}
