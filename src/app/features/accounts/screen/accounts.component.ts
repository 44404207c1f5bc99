/*
 * Prepares the client's accounts for the template, with the hidden ones apart from the rest, and
 * asks for statistics when the connection is ready. The facade's stream becomes one signal from
 * which both lists are computed, so an account that is hidden or shown again changes lists by
 * itself. Whether the hidden part is open is a state of its own: the constructor sets it once,
 * from the first current account, and it does not follow the lists afterwards.
 */
import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, take } from 'rxjs';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import { ConnectionAwareBase } from '@shell/lifecycle/connection-aware';
import { loadStatistics } from '@store/accounts/actions';
import { selectHasNoAccount } from '@store/accounts/selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { PageComponent } from '@ui/page/page.component';
import { ScrollToDirective } from '@ui/scroll/scroll-to.directive';
import { EmptyComponent } from '@ui/status/empty.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { AccountsFacadeService } from '../accounts-facade.service';
import { AccountActionsComponent } from '../components/account-actions.component';
import { AccountCardComponent } from '../components/account-card.component';
import { AccountMoneyOperationsComponent } from '../components/account-money-operations.component';
import { AccountModalService } from '../dialogs/account-modal.service';

@Component({
  selector: 'kx-accounts',
  imports: [
    AccountActionsComponent,
    AccountCardComponent,
    AccountMoneyOperationsComponent,
    EmptyComponent,
    IconButtonComponent,
    IonButton,
    LoaderComponent,
    LocationBackComponent,
    NgTemplateOutlet,
    PageComponent,
    ProcessingActionDirective,
    ScrollToDirective,
    TranslatePipe,
  ],
  templateUrl: './accounts.component.html',
  styles: `
    [aria-expanded='true'] {
      animation: pulse 150ms ease-in-out 2 alternate;
    }
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountsComponent extends ConnectionAwareBase {
  protected readonly facade = inject(AccountsFacadeService);
  protected readonly icons = inject(COMMON_ICONS);
  private readonly accountModalService = inject(AccountModalService);

  /**
   * Undefined until the stream gives its first list. visible passes that on, so "not known yet"
   * stays distinct from "no visible account".
   */
  private readonly accounts = toSignal(this.facade.accounts$);
  protected readonly visible = computed(() => this.accounts()?.filter(({ hidden }) => !hidden));
  protected readonly hasNoAccount = this.store.selectSignal(selectHasNoAccount);
  /**
   * Unlike visible, this is an empty list before the accounts have come, so hiddenSelected can
   * call some() on it at any time.
   */
  protected readonly hidden = computed(() => this.accounts()?.filter(({ hidden }) => hidden) ?? []);
  protected readonly hiddenSelected = computed(() => this.hidden().some(({ selected }) => selected));
  protected readonly hiddenExpanded = signal(false);

  constructor() {
    super();
    void inject(ANALYTICS).logScreenView('Accounts list');
    // The filter waits for the first account that is set, and take(1) then ends the subscription:
    // a hidden current account opens the hidden part at the start, while a later switch of account
    // leaves that part as it is. takeUntilDestroyed() without an argument must be called in an
    // injection context, such as this constructor.
    this.facade.currentAccount$
      .pipe(filter(Boolean), take(1), takeUntilDestroyed())
      .subscribe(({ hidden }) => this.hiddenExpanded.set(!!hidden));
  }

  /**
   * An arrow function in a field keeps its `this` when the template hands it on as a value.
   */
  protected readonly openDemoAccount = () => this.accountModalService.showDemoAccountModal();

  protected override onConnectionReady(): void {
    this.store.dispatch(loadStatistics({ accountIds: [] }));
  }
}
