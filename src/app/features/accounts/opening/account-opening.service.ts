/*
 * Turns the values of the opening form into member area requests, and the replies into form
 * details or a finished account. Form data goes through memberAreaForm, with readOnlyForm laid
 * over it for an LK2 session, and formDetails checks and reshapes the reply. Both create methods
 * turn refusals inside a reply into thrown errors and publish a success on accountDetails$. The
 * progress of the process is kept apart in openingProcessState$. Both subjects belong to a root
 * service, so the components that use them have to reset them.
 */
import { Injectable, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { TranslateService } from '@ngx-translate/core';
import { BehaviorSubject, type Observable, catchError, map, switchMap, take, tap } from 'rxjs';
import { fill } from '@core/codec/record';
import { failureText } from '@core/errors/command-error';
import { authErrorTexts } from '@core/forms/auth-error-texts';
import { CoreStoreService, IS_LK2_SESSION } from '@core/state/core-store.service';
import { selectOnce } from '@core/state/select-once';
import { LOGGER } from '@core/tokens';
import { injectCommands } from '@sdk/inject-commands';
import {
  type AccountFormData,
  AccountOpeningRequest,
  type DemoAccountResult,
  type LkOption,
} from '@sdk/users/account-opening';
import type { LkFieldError } from '@sdk/users/login';
import { UsersService } from '@sdk/users/users-service';
import { selectCurrentAccount } from '@store/accounts/selectors';
import { Refused } from '@ui/status/failure-words';
import { FormFieldErrors, GlobalError } from '@ui/status/form-errors';
import { injectRefusalText } from '@ui/status/refusal-text';
import { AccountKind, PositionAccountingModel } from '../account-types';
import { ACCOUNTS_CONFIG } from './accounts-config';
import {
  OpeningError,
  OpeningUnavailableError,
  OpeningUnexpectedError,
  OpeningUnsupportedError,
} from './opening-errors';
import { type FormDetails, type OpeningFormValue, leverageTextOf } from './opening-form';

/**
 * Set to 'loading' at the start and by a plain reset. 'unavailable' is kept for jurisdictions in
 * unavailableIn; other failures to load the form give 'error'.
 */
export type OpeningProcessState = 'loading' | 'ready' | 'error' | 'unavailable';

/** The account that has just been opened. */
export interface AccountDetails {
  type: 'real' | 'demo';
  /**
   * May be '' when the reply carries no number, so a caller has to check it before relying on the
   * account.
   */
  number: string;
  currency: string;
  /** As it is shown. */
  leverage: string;
}

const unavailableIn = ['cy', 'eu'];
/** One bit each: information, terms, tax residency. */
const ISK_AGREEMENTS = 7;

/** Opens accounts in the member area. When an answer is lost, the stream ends without a value. */
@Injectable({ providedIn: 'root' })
export class AccountOpeningService {
  private readonly users = injectCommands(UsersService);
  private readonly store = inject(Store);
  private readonly config = inject(ACCOUNTS_CONFIG);
  private readonly logger = inject(LOGGER);
  private readonly translations = inject(TranslateService);
  private readonly refusalText = injectRefusalText();
  private readonly isLk2$ = inject(IS_LK2_SESSION);
  private readonly ready$ = inject(CoreStoreService).onceReady$;
  private readonly state = new BehaviorSubject<OpeningProcessState>('loading');
  private readonly details = new BehaviorSubject<AccountDetails | undefined>(undefined);

  readonly openingProcessState$ = this.state.asObservable();
  readonly accountDetails$ = this.details.asObservable();

  /** Fails with an `OpeningError`. */
  getAccountFormData(value: Partial<OpeningFormValue>): Observable<FormDetails> {
    return this.isLk2$.pipe(
      take(1),
      switchMap((isLk2) => (isLk2 ? this.readOnlyForm(value) : this.memberAreaForm(value))),
    );
  }

  /** Fails with a `GlobalError`, `FormFieldErrors` or the command's error. */
  createRealAccount(value: Partial<OpeningFormValue>): Observable<AccountDetails> {
    // A reply can arrive normally and still be a refusal, so both kinds are checked before it is
    // read as an account. A global error wins over field errors and is the only one that sets the
    // state to 'error'; with field errors the form stays 'ready' to be corrected.
    return this.users.userLkCreacteAccount(this.transformFormData(value)).pipe(
      map((reply) => {
        this.state.next(reply.globalError ? 'error' : 'ready');
        if (reply.globalError) throw new GlobalError(reply.globalError);
        // A refusal without a field name is stored under ''. If one field is refused twice, the
        // Map keeps the later text.
        const refused = reply.errorFields?.map((error) => [error.field ?? '', this.textOf(error)] as const);
        if (refused?.length) throw new FormFieldErrors(new Map(refused));
        return this.transformCreatedAccountData(reply, 'real');
      }),
      tap((details) => this.details.next(details)),
    );
  }

  /**
   * The demo request carries no form values, so there are no controls to attach messages to: just
   * the first field error is reported, as a plain refusal. The opening state isn't touched.
   */
  createDemoAccount(): Observable<AccountDetails> {
    return this.users.userLkCreateDemoAccount({}).pipe(
      map((reply) => {
        if (reply.globalError) throw new Refused(reply.globalError);
        if (reply.errorFields?.[0]) throw new Refused(this.textOf(reply.errorFields[0]));
        return this.transformCreatedAccountData(reply, 'demo');
      }),
      tap((details) => this.details.next(details)),
    );
  }

  clearAccountDetails(): void {
    this.details.next(undefined);
  }

  resetOpeningState(state: OpeningProcessState = 'loading'): void {
    this.state.next(state);
  }

  /**
   * Serves both the request for form data and the opening itself, so it has to cope with a partly
   * filled form. The || turns an empty string into null, while ?? on fullSwapFree lets an explicit
   * false through. A cash account gets the configured leverage, whatever the leverage control
   * holds.
   */
  transformFormData(value: Partial<OpeningFormValue>): AccountOpeningRequest {
    const isCash = value.accountType === AccountKind.Cash;
    return fill(AccountOpeningRequest, {
      accountHedge: value.positionAccountingModel === PositionAccountingModel.Hedging,
      accountCurrency: value.currency || null,
      accountLeverage: isCash ? this.config.defaultFreeCommissionLeverage : value.leverage || null,
      accountTypeCategory: value.accountTypeCategory ?? null,
      accountType: value.accountOrigin ?? null,
      agentId: value.agent_id || null,
      swapFree: value.fullSwapFree ?? null,
      agreementFlags: value.accountType === AccountKind.ISK ? ISK_AGREEMENTS : null,
    });
  }

  transformCreatedAccountData(
    reply: AccountFormData | DemoAccountResult,
    type: AccountDetails['type'],
  ): AccountDetails {
    // The configured cash key is shown as 1:1 with the translated word for cash, and other keys go
    // through leverageTextOf. A missing leverage stays '', without being formatted.
    const key = reply.accountLeverage ?? '';
    const leverage =
      key === this.config.defaultFreeCommissionLeverage
        ? `1:1 (${this.translations.instant('accounts.real-new.cash')})`
        : key && leverageTextOf(key);
    return { type, number: reply.accountNumber ?? '', currency: reply.accountCurrency ?? '', leverage };
  }

  private textOf(refusal: LkFieldError): string {
    return this.refusalText(refusal, authErrorTexts.unexpectedErrorText);
  }

  private memberAreaForm(value: Partial<OpeningFormValue>): Observable<FormDetails> {
    // Waits for the core store before asking. The agent id is blanked, so it reaches the request
    // as null and is sent only with the opening itself.
    return this.ready$.pipe(
      switchMap(() =>
        this.users.userLkGetAccountFormData(this.transformFormData({ ...value, agent_id: '' })),
      ),
      map((reply) => this.formDetails(reply)),
      tap(() => this.state.next('ready')),
      catchError((failure: unknown) => {
        // Sits after the map, so it also catches what formDetails throws. An OpeningError passes
        // through unchanged; anything else, such as the plain Error made from a global error, is
        // logged and replaced, which lets callers count on MainText and SecondaryText.
        this.state.next(failure instanceof OpeningUnavailableError ? 'unavailable' : 'error');
        if (failure instanceof OpeningError) throw failure;
        this.logger.error(failureText(failure));
        throw new OpeningUnexpectedError();
      }),
    );
  }

  /** A client of the personal area has no choice here. */
  private readOnlyForm(value: Partial<OpeningFormValue>): Observable<FormDetails> {
    // Asks the member area as usual, then overrides the answer: the currency is that of the
    // current account, the leverage is 1:1 and no risk text is named. isLK2 is what later makes
    // the form component disable its controls.
    return this.store.pipe(
      selectOnce(selectCurrentAccount),
      switchMap(({ currency }) =>
        this.memberAreaForm(value).pipe(
          map((details) => ({
            ...details,
            accountCurrency: currency ?? '',
            accountLeverage: '1:1',
            accountRisks: '',
            isLK2: true as const,
          })),
        ),
      ),
    );
  }

  private formDetails(reply: AccountFormData): FormDetails {
    if (reply.globalError) throw new Error(reply.globalError);
    // Lower case is needed for the lookup in unavailableIn and for the risks key: "CY" becomes
    // "cy" and is refused.
    const jurisdiction = reply.jurisdiction?.toLowerCase();
    if (!jurisdiction) {
      this.logger.error('userLkGetAccountFormData fetch error: jurisdiction is empty');
      throw new OpeningUnsupportedError();
    }
    if (unavailableIn.includes(jurisdiction)) {
      this.logger.error('userLkGetAccountFormData fetch error: jurisdiction unavailable');
      throw new OpeningUnavailableError();
    }

    const cash = this.config.defaultFreeCommissionLeverage;
    // The cash leverage is never offered as a choice. Its presence in the list only sets
    // cashRequired, which makes the cash kind available; the rest become a map from key to shown
    // text.
    const leverages = keysOf(reply.accountLeverageList);
    return {
      accountJurisdiction: jurisdiction,
      accountCurrency: reply.accountCurrency ?? '',
      accountLeverage: reply.accountLeverage,
      accountReferralFlag: !!reply.neededShowAgentId,
      accountRisks: `accounts.real-new.risks.${jurisdiction}`,
      leverages: Object.fromEntries(
        leverages.filter((key) => key !== cash).map((key) => [key, leverageTextOf(key)]),
      ),
      currencies: keysOf(reply.accountCurrencyList),
      accountOrigin: reply.accountType,
      accountTypeCategory: reply.accountTypeCategory,
      cashRequired: leverages.includes(cash),
      iskRequired: !!reply.isIskAvailable,
      isAgreeSwapFreeAccount: !!reply.fullSwapFree,
    };
  }
}

/**
 * Options without a key vanish, since flatMap drops the empty array: keys "a", null, "b" give
 * ["a", "b"]. A null list gives an empty one. The constant may stand last because it is first
 * called after the module has loaded.
 */
const keysOf = (options: readonly LkOption[] | null) => options?.flatMap(({ key }) => key ?? []) ?? [];
