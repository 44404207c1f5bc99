/*
 * Loads the offers for both account types once, then lets the client choose a type, a position
 * model and a currency from them. The chosen type leads: whenever it changes, or the offers
 * arrive, the other two controls are fitted to its offer. Submitting sends one request through the
 * shared opening guard. On success the new account becomes the current one and is handed to the
 * success page, while a failure is shown above the form.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, computed, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl } from '@angular/forms';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { Store } from '@ngrx/store';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { map, of, tap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { WalletApi } from '@core/rest/apis';
import type { PositionModel } from '@core/rest/codes';
import { unwrapRestResponse } from '@core/rest/unwrap-rest-response';
import type { OpenedAccount } from '@core/rest/wallet';
import { COMMON_ICONS } from '@core/tokens';
import { AccountOpenSuccessStateService } from '@shell/routes/handover.guards';
import { changeCurrentAccount } from '@store/accounts/actions';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { IonIcon } from '@ui/elements/ion-icon';
import { InputWithModalListComponent } from '@ui/forms/input-with-modal-list.component';
import { failureNotice } from '@ui/forms/server-errors';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { ModalService } from '@ui/modal/modal.service';
import { RadioButtonModel } from '@ui/radio-group/radio-button.model';
import { RadioGroupComponent } from '@ui/radio-group/radio-group.component';
import { ScrollToDirective } from '@ui/scroll/scroll-to.directive';
import { ErrorComponent, type ErrorModel, retrying } from '@ui/status/error.component';
import { LoaderComponent } from '@ui/status/loader.component';
import { NotificationComponent, type NotificationModel } from '@ui/status/notification.component';
import { injectOpening } from '../opening/send-opening';
import { AccountTypeMoreModalComponent } from './account-type-more-modal.component';
import { type Offer, type OwnAccountType, offerOf, offered, ownAccountTypes, textsOf } from './offers';

/** The form that opens a real account on the broker's own platform. */
@Component({
  selector: 'kx-account-real-open',
  imports: [
    BusyLabelComponent,
    ErrorComponent,
    IconButtonComponent,
    InputWithModalListComponent,
    IonButton,
    IonIcon,
    LoaderComponent,
    NotificationComponent,
    ProcessingActionDirective,
    RadioGroupComponent,
    ScrollToDirective,
    TranslatePipe,
  ],
  template: `
    @if (loadingFailure(); as failure) {
      <kx-error class="m-auto" [model]="failure" />
    } @else if (!offer()) {
      <kx-loader class="m-auto" />
    } @else {
      <h1 class="text-2xl">{{ 'accounts.real-new.header' | translate }}</h1>
      @if (failure(); as notice) {
        <kx-notification [kxScrollTo]="true" [notification]="notice" />
      }
      <p class="kx-card flex items-center gap-2 p-3 font-medium">
        <ion-icon aria-hidden="true" class="kx-icon" [src]="icons.ovx" />{{
          'lk2.account.ovx.name' | translate
        }}
      </p>
      <h2>{{ 'lk2.account.account-type' | translate }}</h2>
      <kx-radio-group
        [control]="type"
        [radioButtons]="typeRadioButtons"
        [tooltipTemplate]="more"
        [withSelection]="true"
      />
      <ng-template #more let-value="value">
        <kx-icon-button
          color="primary"
          label="lk2.account.open.type.more.conditions.title"
          [icon]="icons.info"
          [kxProcessingAction]="showConditions"
          [kxProcessingData]="value"
        />
      </ng-template>
      <h2>{{ 'lk2.account.open.position-accounting-model.title' | translate }}</h2>
      <kx-radio-group
        [control]="positionModel"
        [radioButtons]="positionModelRadioButtons()"
        [withSelection]="true"
      />
      <kx-input-with-modal-list
        label="lk2.account.open.currency"
        [control]="currency"
        [listValues]="offer()?.currencies ?? []"
        (selectValue)="$event && currency.setValue($event)"
      />
      <ion-button expand="block" [disabled]="opening.isBusy()" (click)="submit()">
        <kx-busy-label label="utils.confirm" [isBusy]="opening.isBusy()" />
      </ion-button>
    }
  `,
  host: { class: 'flex flex-1 flex-col gap-4' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AccountRealOpenComponent {
  private readonly wallet = inject(WalletApi);
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly modals = inject(ModalService);
  private readonly translations = inject(TranslateService);
  private readonly success = inject<AccountOpenSuccessStateService<OpenedAccount>>(
    AccountOpenSuccessStateService,
  );
  private readonly destroyRef = inject(DestroyRef);
  protected readonly icons = inject(COMMON_ICONS);

  /**
   * These three starting values are wishes made before the offers are known. Once they arrive,
   * followType fits the position model and the currency to what is really on offer.
   */
  protected readonly type = new FormControl<OwnAccountType>('pro', { nonNullable: true });
  protected readonly positionModel = new FormControl<PositionModel>('hedging', { nonNullable: true });
  protected readonly currency = new FormControl('USD', { nonNullable: true });
  /**
   * Busy also while another form's account is being opened, so the button can be disabled here
   * without this form having sent anything.
   */
  protected readonly opening = injectOpening();
  /**
   * Replaces the whole form, as there is nothing to choose from without offers. A failed
   * submission goes into the signal below instead, which leaves the form and its choices in place.
   */
  protected readonly loadingFailure = signal<ErrorModel | undefined>(undefined);
  protected readonly failure = signal<NotificationModel | undefined>(undefined);
  /**
   * The offer of the chosen type. While it is undefined the template shows the loader, and submit
   * does nothing.
   */
  protected readonly offer = signal<Offer | undefined>(undefined);
  /**
   * Kept for both types, so switching between them needs no further request. It is not a signal:
   * followType has to run after it is set for the template to see a change.
   */
  private offers?: Record<OwnAccountType, Offer>;

  /**
   * The labels are streams, so they follow a change of language without the list being built
   * again.
   */
  protected readonly typeRadioButtons = ownAccountTypes.map(
    (value) =>
      new RadioButtonModel({
        value,
        label$: this.translations.stream(`${textsOf(value)}.name`),
        description$: this.translations.stream(`${textsOf(value)}.description`),
      }),
  );
  /**
   * Built again for each offer. The label is the value with a capital, "hedging" giving "Hedging",
   * and is not translated, whereas the description is.
   */
  protected readonly positionModelRadioButtons = computed(() =>
    (this.offer()?.positionModels ?? []).map(
      (value) =>
        new RadioButtonModel({
          value,
          label$: of(value.charAt(0).toUpperCase() + value.slice(1)),
          description$: this.translations.stream(`lk2.account.open.position-accounting-model.${value}`),
        }),
    ),
  );

  constructor() {
    // Only the type is listened to. followType sets the other two controls, so it does not trigger
    // itself.
    this.type.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.followType());
    this.load();
  }

  protected readonly showConditions = (accountType: OwnAccountType) =>
    this.modals.showModalCommon(AccountTypeMoreModalComponent, { props: { accountType } });

  /**
   * Clears the last failure before sending, so an old notice does not stand beside a new attempt.
   * If an opening is already under way, send gives undefined and neither branch at the end
   * applies.
   */
  protected async submit(): Promise<void> {
    const leverage = this.offer()?.leverage;
    if (!leverage) return;
    this.failure.set(undefined);
    // The type is prefixed for the server, "pro" becoming "ovx_pro". The const assertion keeps
    // that as a literal type, where a plain template string would widen to string.
    const createOvxAccountRequestBody = {
      account_type: `ovx_${this.type.value}` as const,
      position_model: this.positionModel.value,
      currency: this.currency.value,
      leverage,
    };
    const outcome = await this.opening.send({
      request: this.wallet.createOvxAccount({ createOvxAccountRequestBody }).pipe(unwrapRestResponse()),
      isWeb: true,
      // An answer without an account number does not count as whole. The steps after a success
      // depend on that number, both to select the account and to show it.
      isWhole: ({ account_number }) => !!account_number,
      name: 'accounts.real-new.header',
      done: 'accounts.real-new.success-header',
    });
    // The busy state is not lifted after a success, so the button stays disabled while the
    // navigation runs and a second press cannot open another account.
    if (outcome?.state === 'done') return this.goOnIn(outcome.answer);
    if (outcome?.text) this.failure.set(failureNotice(outcome.text));
  }

  private async goOnIn(account: OpenedAccount): Promise<void> {
    this.store.dispatch(changeCurrentAccount({ accountId: Number(account.account_number) }));
    // Has to come before the navigation, because the success page takes the account from this
    // service and from nowhere else.
    this.success.set(account);
    await this.router.navigate([
      AppRoutes.ACCOUNTS,
      AppRoutes.LK2_ACCOUNT_REAL_OPEN,
      AppRoutes.LK2_ACCOUNT_REAL_OPEN_SUCCESS,
    ]);
  }

  /**
   * Runs at the start and again from the retry button of the error. Clearing the failure first
   * brings the loader back, since the offer is still undefined then.
   */
  private load(): void {
    this.loadingFailure.set(undefined);
    // The error handler stands after the map, so it catches a failed request as well as an
    // exception thrown while the offers are worked out. The DestroyRef is passed explicitly
    // because a retry runs outside the injection context, where takeUntilDestroyed could not find
    // one itself.
    this.wallet
      .getAccountTypeInfos({ filter: 'real' })
      .pipe(
        unwrapRestResponse(),
        map(({ infos }) => ({ pro: offerOf(infos, 'pro'), invest: offerOf(infos, 'invest') })),
        tap({ error: () => this.loadingFailure.set(retrying(() => this.load())) }),
        takeUntilDestroyed(this.destroyRef),
      )
      .subscribe((offers) => {
        // Must be stored before followType is called, which reads it to find the offer of the
        // current type.
        this.offers = offers;
        this.followType();
      });
  }

  /**
   * Called after loading and on each change of type. The type control already holds its new value
   * when it emits, so reading it here is enough.
   */
  private followType(): void {
    const offer = this.offers?.[this.type.value];
    // "invest" asks for netting whatever was chosen before, while "pro" asks for the model now in
    // the control. After going from "pro" to "invest" and back, that is what "invest" has left
    // there, not the client's earlier choice.
    const wish = this.type.value === 'invest' ? 'netting' : this.positionModel.value;
    this.offer.set(offer);
    this.positionModel.setValue(offered(wish, offer?.positionModels ?? []));
    // Starts from the currency already chosen, so that the client's choice is what gets compared
    // with the new list, not the initial "USD".
    this.currency.setValue(offered(this.currency.value, offer?.currencies ?? []));
  }
}
