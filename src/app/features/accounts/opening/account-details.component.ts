/*
 * Shows the account that AccountOpeningService has just published, with its number, currency and
 * leverage, and offers a deposit when it is a real one. The account arrives as a signal from
 * accountDetails$, and the rows are computed from it. Leaving the page clears the details in the
 * service, so the page has nothing to show until another account is opened.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import { BrowserService } from '@shell/browser.service';
import { MemberAreaUrlBuilderService } from '@shell/member-area/member-area-url-builder.service';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { NavigateBackComponent } from '@ui/back/navigate-back.component';
import { DetailComponent } from '@ui/lists/detail.component';
import { PageComponent } from '@ui/page/page.component';
import { OutcomeComponent } from '@ui/status/outcome.component';
import { AccountOpeningService } from './account-opening.service';

/** The account that has just been opened. It is shown once. */
@Component({
  selector: 'kx-account-details',
  imports: [
    DetailComponent,
    IonButton,
    NavigateBackComponent,
    OutcomeComponent,
    PageComponent,
    ProcessingActionDirective,
    TranslatePipe,
  ],
  template: `
    <kx-page plain>
      <kx-navigate-back back [data]="navigateBackModel" />
      @if (account(); as account) {
        <kx-outcome class="my-0!" pictureClass="text-success" [picture]="icons.completed">
          <h1>
            {{ 'accounts.' + account.type + '-new.success-header' | translate }}
          </h1>
        </kx-outcome>
        <div class="kx-card px-4 py-1">
          @for (row of rows(); track row.label) {
            <kx-detail [label]="row.label"
              ><span class="font-semibold">{{ row.value }}</span></kx-detail
            >
          }
        </div>
        @if (account.type === 'real') {
          <ion-button
            class="mt-auto"
            expand="block"
            [kxProcessingAction]="deposit"
            [kxProcessingData]="account.number"
          >
            {{ 'more.operations.deposit' | translate }}
          </ion-button>
        }
      }
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountDetailsComponent {
  private readonly accountOpeningService = inject(AccountOpeningService);
  private readonly urls = inject(MemberAreaUrlBuilderService);
  private readonly browser = inject(BrowserService);
  private readonly analytics = inject(ANALYTICS);

  protected readonly icons = inject(COMMON_ICONS);
  protected readonly navigateBackModel = { text: 'menu.toolbar.more', defaultRoute: AppRoutes.MORE };
  protected readonly account = toSignal(this.accountOpeningService.accountDetails$);
  /**
   * With no account, the values are undefined and the filter leaves an empty list, so the label
   * built from an undefined type is never shown. Empty strings go the same way: an account whose
   * leverage is '' shows just its number and currency.
   */
  protected readonly rows = computed(() => {
    const { type, number, currency, leverage } = this.account() ?? {};
    return [
      { label: `accounts.${type}-new.account-number-label`, value: number },
      { label: 'accounts.real-new.currency-label', value: currency },
      { label: 'accounts.real-new.leverage-label', value: leverage },
    ].filter(({ value }) => value);
  });

  constructor() {
    // The details live in a root service and would outlast this page, so they have to be dropped
    // by hand.
    inject(DestroyRef).onDestroy(() => this.accountOpeningService.clearAccountDetails());
  }

  /**
   * An arrow property, because the template passes it as a value to the directive and it must keep
   * its this. The click is logged without waiting, so the log doesn't hold up the deposit page;
   * the returned promise is that of the browser call.
   */
  protected readonly deposit = (accountNumber: string): Promise<void> => {
    void this.analytics.logClick('deposit_button');
    return this.browser.openAnswer(this.urls.generateDepositUrl(accountNumber));
  };
}
