/*
 * Shows the name, the description and the list of conditions of one account type in a modal with
 * two ways to close it. The type is the only input. Everything shown is derived from it through
 * the shared offers helpers, so this modal makes no request of its own.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { DetailComponent } from '@ui/lists/detail.component';
import { injectClose } from '@ui/modal/own-modal';
import { type OwnAccountType, conditionsOf, textsOf } from './offers';

/** The trading conditions of an account type. */
@Component({
  selector: 'kx-account-type-more-modal',
  imports: [DetailComponent, IconButtonComponent, IonButton, TranslatePipe],
  template: `
    <div class="flex max-h-[80vh] flex-col gap-3 overflow-auto p-4 *:shrink-0">
      <div class="flex items-center justify-between">
        <h2 class="text-xl">
          {{ 'lk2.account.open.type.more.title' | translate: { accountType: texts() + '.name' | translate } }}
        </h2>
        <kx-icon-button label="utils.close" [icon]="icons.close" (click)="close()" />
      </div>
      <p class="text-medium">{{ texts() + '.description' | translate }}</p>
      <h3>{{ 'lk2.account.open.type.more.conditions.title' | translate }}</h3>
      <div>
        @for (row of conditions(); track row.label) {
          <kx-detail [label]="row.label">{{ row.value | translate }}</kx-detail>
        }
      </div>
      <ion-button expand="block" (click)="close()">{{ 'utils.close' | translate }}</ion-button>
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountTypeMoreModalComponent {
  /**
   * Set through the props that the opening form passes when it shows the modal, so the name has to
   * match the key used there.
   */
  readonly accountType = input.required<OwnAccountType>();

  protected readonly icons = inject(COMMON_ICONS);
  protected readonly close = injectClose();
  /**
   * A prefix of translation keys, not a text: the template appends ".name" and ".description" to
   * it before translating.
   */
  protected readonly texts = computed(() => textsOf(this.accountType()));
  /**
   * The template tracks the rows by their label, so labels should be unique within one type.
   */
  protected readonly conditions = computed(() => conditionsOf(this.accountType()));
}
