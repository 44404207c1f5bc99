/*
 * Lets the client choose between two platforms and hands the choice to the route that opens a real
 * account. One form control holds the choice: the radio group is bound to it, the button reads it,
 * and confirm() puts it into the query. The button is disabled while 'mt5' is chosen, so a click
 * goes on with 'ovx'.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl } from '@angular/forms';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import { COMMON_ICONS } from '@core/tokens';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { PageComponent } from '@ui/page/page.component';
import { RadioButtonModel } from '@ui/radio-group/radio-button.model';
import { RadioGroupComponent } from '@ui/radio-group/radio-group.component';

@Component({
  selector: 'kx-trading-platform-selection',
  imports: [IonButton, LocationBackComponent, PageComponent, RadioGroupComponent, TranslatePipe],
  template: `
    <kx-page plain heading="accounts.real-new.header">
      <kx-location-back back />
      <h2>{{ 'lk2.account.select-platform.title' | translate }}</h2>
      <p class="text-medium">{{ 'lk2.account.select-platform.description' | translate }}</p>
      <kx-radio-group
        [control]="platformControl"
        [radioButtons]="platformRadioButtons"
        [withSelection]="true"
      />
      <ion-button actions expand="block" [disabled]="platformControl.value === 'mt5'" (click)="confirm()">
        {{ 'utils.confirm' | translate }}
      </ion-button>
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TradingPlatformSelectionComponent {
  private readonly router = inject(Router);
  private readonly translations = inject(TranslateService);
  private readonly icons = inject(COMMON_ICONS);

  /**
   * nonNullable keeps null out of the value and makes a reset go back to 'ovx'. As the choice
   * starts there, the button can be used at once.
   */
  protected readonly platformControl = new FormControl<'ovx' | 'mt5'>('ovx', { nonNullable: true });
  /**
   * The value is also a part of the translation keys and the key of the icon, so a further
   * platform needs its texts and an icon under the same name. stream() emits again when the
   * language changes, so the models need not be built anew.
   */
  protected readonly platformRadioButtons = (['ovx', 'mt5'] as const).map(
    (value) =>
      new RadioButtonModel({
        value,
        label$: this.translations.stream(`lk2.account.${value}.name`),
        description$: this.translations.stream(`lk2.account.${value}.description`),
        iconSrc: this.icons[value],
      }),
  );

  protected confirm(): void {
    void this.router.navigate([AppRoutes.ACCOUNTS, AppRoutes.LK2_ACCOUNT_REAL_OPEN], {
      queryParams: { platform: this.platformControl.value },
    });
  }
}
