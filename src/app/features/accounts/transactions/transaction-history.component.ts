/*
 * Lists the deposits and withdrawals of the account that is shown, each with a link to its detail.
 * The store holds the transactions as a map; rows narrows it to the account and adds title, text
 * and colour, and the virtual list draws the result. The template checks in a fixed order: a
 * failed load first, then loading, then an empty list, and the rows last. That order matters,
 * because rows is empty in each of the earlier cases too.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import type { PersonalTransaction } from '@core/rest/wallet';
import { COMMON_ICONS } from '@core/tokens';
import { selectShownAccountId } from '@store/accounts/selectors';
import { loadTransactions } from '@store/transactions/actions';
import { selectTransactions, selectTransactionsMissing } from '@store/transactions/selectors';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { LocalizedDatePipe } from '@ui/dates/localized-date.pipe';
import { IonIcon } from '@ui/elements/ion-icon';
import { PageComponent } from '@ui/page/page.component';
import { EmptyComponent } from '@ui/status/empty.component';
import { ErrorComponent, retrying } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { VirtualRowDirective, VirtualRowsComponent } from '@ui/virtual-rows/virtual-rows.component';
import { sideOf, statusTexts } from './model';

/**
 * The keys are the transaction types, and rows leaves out a type that has no entry here. `booked`
 * is the colour of the amount once the transaction is sold; in other states the amount is grey.
 */
const kinds = {
  deposit: {
    title: 'history.transaction.typeDeposit',
    text: 'lk2.transactions.common.deposit',
    booked: 'text-primary',
  },
  withdraw: {
    title: 'history.transaction.typeWithdraw',
    text: 'lk2.transactions.common.withdrawal',
    booked: 'text-danger',
  },
};

/** The deposits and withdrawals of the current account. */
@Component({
  selector: 'kx-transaction-history',
  imports: [
    BackButtonComponent,
    EmptyComponent,
    ErrorComponent,
    IonIcon,
    LoaderComponent,
    LocalizedDatePipe,
    PageComponent,
    RouterLink,
    TranslatePipe,
    VirtualRowDirective,
    VirtualRowsComponent,
  ],
  template: `
    <kx-page #page heading="lk2.transactions.history.title">
      <kx-back-button back label="utils.back" (click)="goBack()" />
      @if (isMissing()) {
        <kx-error class="m-auto" [model]="retry" />
      } @else if (isLoading()) {
        <kx-loader class="m-auto" />
      } @else if (!rows().length) {
        <kx-empty
          class="m-auto"
          [icon]="icons.empty_box"
          [secondaryText]="'lk2.transactions.no-results.secondaryText' | translate"
          [text]="'lk2.transactions.no-results.text' | translate"
        />
      } @else if (page.scroll(); as scroll) {
        <kx-virtual-rows
          class="kx-card shrink-0 overflow-hidden"
          [estimatedHeight]="86"
          [items]="rows()"
          [key]="id"
          [scrollElement]="scroll.nativeElement"
        >
          <ng-template [kxVirtualRow]="rows()" let-row>
            <a
              class="flex flex-wrap gap-x-3 border-b border-line px-4 py-3 text-dark -outline-offset-2 active:bg-pressed"
              [routerLink]="['info', row.id]"
            >
              <span
                class="flex size-10 shrink-0 items-center justify-center rounded-full bg-primary-wash text-primary"
              >
                <ion-icon aria-hidden="true" class="kx-icon" [src]="icons[row.type]" />
              </span>
              <div class="min-w-0 flex-[1_1_10ch] wrap-anywhere">
                <p class="font-semibold">{{ row.title | translate }}</p>
                <p class="text-sm text-medium">{{ row.text | translate: { account: row.account } }}</p>
                @if (row.withdraw?.comment_for_client; as comment) {
                  <p class="text-sm text-medium">Comment: {{ comment }}</p>
                }
              </div>
              <div class="ml-auto text-right tabular-nums">
                <p
                  class="font-semibold"
                  [class]="row.color"
                  [class.line-through]="row.status === 'cancelled'"
                >
                  {{ row.amount.value }}
                </p>
                <p class="text-sm text-medium">
                  {{ row.create_timestamp | kxLocalizedDate: 'shortDate' : 'GMT' }}
                </p>
                <p class="text-sm text-medium">
                  {{ 'lk2.transactions.status.' + statusTexts[row.status] | translate }}
                </p>
              </div>
            </a>
          </ng-template>
        </kx-virtual-rows>
      }
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TransactionHistoryComponent {
  private readonly router = inject(Router);
  private readonly store = inject(Store);
  /**
   * Undefined until a first load has come, which isLoading tells apart from an empty map.
   */
  private readonly transactions = this.store.selectSignal(selectTransactions);
  private readonly accountId = this.store.selectSignal(selectShownAccountId);

  protected readonly icons = inject(COMMON_ICONS);
  /**
   * A template can read members of its class but not imports of the module, hence this field.
   */
  protected readonly statusTexts = statusTexts;
  protected readonly isMissing = this.store.selectSignal(selectTransactionsMissing);
  /**
   * Dispatches the load again; the outcome comes back through the same selectors, so the screen
   * needs no state of its own for it.
   */
  protected readonly retry = retrying(() => this.store.dispatch(loadTransactions()));
  /**
   * Gives the virtual list a stable key, so that a row is recognised by its transaction and not by
   * its place.
   */
  protected readonly id = ({ id }: PersonalTransaction) => id;
  /**
   * Computed anew when the transactions or the shown account change. flatMap filters and maps in
   * one pass: an empty array drops the entry, an object adds one row. The order is that of the
   * map, as nothing is sorted here.
   */
  protected readonly rows = computed(() =>
    [...(this.transactions()?.values() ?? [])].flatMap((transaction) => {
      // Only the part that fits the type counts, and it may be absent.
      const side = sideOf(transaction);
      // The account is compared as a number because the transaction holds it as text: '1001'
      // matches the id 1001. The check of the type must come before the lookup below, which would
      // otherwise give undefined and fail when taken apart.
      if (!side || !(transaction.type in kinds) || Number(side.account) !== this.accountId()) return [];
      const { title, text, booked } = kinds[transaction.type];
      // The spread comes first, so the fields after it win. account and amount are lifted out of
      // the deposit or withdrawal, which spares the template the choice between the two.
      return {
        ...transaction,
        account: side.account,
        amount: side.amount,
        title,
        text,
        color: transaction.status === 'sold' ? booked : 'text-medium',
      };
    }),
  );
  /** After a switch the store holds the former account's until the new ones have come. */
  protected readonly isLoading = computed(
    () => !this.transactions() || (!this.rows().length && !!this.transactions()?.size),
  );

  /**
   * Goes to a fixed screen and not back in the history, so it works the same when this page was
   * opened directly.
   */
  protected goBack(): void {
    void this.router.navigate([AppRoutes.MEMBER_AREA], { queryParams: { from: AppRoutes.HOME } });
  }
}
