/*
 * Shows the account that the opening form has put into a shared state service just before
 * navigating here, and offers to deposit to it. The page loads nothing itself: the details come
 * from that service alone, and are left out when it holds no account. The state is emptied when
 * the page is destroyed, so the same account does not turn up on a later visit.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import type { OpenedAccount } from '@core/rest/wallet';
import { COMMON_ICONS } from '@core/tokens';
import { AccountOpenSuccessStateService } from '@shell/routes/handover.guards';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { IonIcon } from '@ui/elements/ion-icon';
import { DetailComponent } from '@ui/lists/detail.component';
import { PageComponent } from '@ui/page/page.component';
import { OutcomeComponent } from '@ui/status/outcome.component';
import { TitleCasePipe } from '@ui/text/title-case.pipe';
import { CopyClipboardComponent } from '@ui/toast/copy-clipboard.component';
import { AccountsFacadeService } from '../accounts-facade.service';

/** The account that has just been opened. It is shown once. */
@Component({
  selector: 'kx-account-real-open-success',
  imports: [
    CopyClipboardComponent,
    DetailComponent,
    IonButton,
    IonIcon,
    LocationBackComponent,
    OutcomeComponent,
    PageComponent,
    ProcessingActionDirective,
    TitleCasePipe,
    TranslatePipe,
  ],
  template: `
    <kx-page plain>
      <kx-location-back back text="components.app.pathToMore" [url]="backButtonUrl" />
      <kx-outcome class="my-0!" [picture]="icons.profile_info">
        <h1>{{ 'lk2.account.open.success.message' | translate }}</h1>
      </kx-outcome>
      @if (success.account(); as account) {
        <div class="kx-card px-4 py-1">
          <kx-detail label="lk2.account.trading-platform">
            <span class="flex items-center gap-2"
              ><ion-icon aria-hidden="true" class="kx-icon" [src]="icons.ovx" />{{
                account.account_terminal_name
              }}</span
            >
          </kx-detail>
          <kx-detail label="lk2.account.account-number"
            ><kx-copy-clipboard [text]="'' + account.account_number"
          /></kx-detail>
          <kx-detail label="lk2.account.account-type">
            {{ account.account_type_short_name | kxTitleCase }},&nbsp;{{
              account.position_model | kxTitleCase
            }},&nbsp;{{ account.account_currency }}
          </kx-detail>
        </div>
      }
      <ion-button actions expand="block" [kxProcessingAction]="deposit">{{
        'more.operations.deposit' | translate
      }}</ion-button>
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountRealOpenSuccessComponent {
  private readonly facade = inject(AccountsFacadeService);
  /**
   * Shared with the opening form, which has to set the account before it navigates. The type
   * argument is needed because the class token alone does not tell which kind of account is held.
   */
  protected readonly success = inject<AccountOpenSuccessStateService<OpenedAccount>>(
    AccountOpenSuccessStateService,
  );
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly backButtonUrl = [AppRoutes.MORE];

  constructor() {
    // Tied to destruction and not to the deposit button, so the account is dropped whichever way
    // the client leaves, yet stays readable as long as the page exists.
    inject(DestroyRef).onDestroy(() => this.success.reset());
  }

  /**
   * An arrow function in a field, because the template hands it to the directive as a value and it
   * must keep its "this". The account is read at the time of the press, and its number is
   * converted since the facade is given a numeric one.
   */
  protected readonly deposit = () =>
    this.facade.depositToNewAccount(Number(this.success.account()?.account_number));
}
