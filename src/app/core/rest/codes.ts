// The personal area's own words, as they travel in requests and answers.

type In<Codes> = Codes[keyof Codes];

/**
 * Constant objects instead of enums: a plain string from an answer then fits the type without a
 * cast.
 */
export const AuthorizeCode = { Ok: 'ok' } as const;
export const VerifyEmailCode = { Ok: 'ok' } as const;
export const ErrorResponseCode = { Error: 'error' } as const;

/** Why a login or a registration failed. */
export const AuthorizationResult = {
  InternalError: 'internal_error',
  Authorized: 'authorized',
  PendingFactors: 'pending_factors',
  Denied: 'denied',
  TemporaryBlocked: 'temporary_blocked',
  AccountNotFound: 'account_not_found',
  CaptchaNeeded: 'captcha_needed',
} as const;
/**
 * The name is both a value and a type. The type is the union of the strings on the right, so
 * "denied" belongs to it and "Denied" doesn't.
 */
export type AuthorizationResult = In<typeof AuthorizationResult>;

/** A solved challenge, or a score. */
export const CaptchaVersion = { V2: 'v2', V3: 'v3' } as const;
export type CaptchaVersion = In<typeof CaptchaVersion>;

/**
 * Sent as `service` when a client is authorized for an outside service.
 */
export const ExternalService = { Ombrix: 'ombrix', ChatBot: 'chat_bot' } as const;
export type ExternalService = In<typeof ExternalService>;

/**
 * `RestFailure` lists these as the factors still to be passed.
 */
export const FactorType = { Sms: 'sms' } as const;
export type FactorType = In<typeof FactorType>;

/**
 * `checkSms` brings this as the `result` in its data, apart from the `code` of the envelope around
 * it.
 */
export const SmsCheckResult = {
  InternalError: 'internal_error',
  Success: 'success',
  CodeExpired: 'code_expired',
  CodeBlocked: 'code_blocked',
  CodeWrong: 'code_wrong',
} as const;
export type SmsCheckResult = In<typeof SmsCheckResult>;

/**
 * The `result` of `changePassword`. Success is only one of its values, so an answer that has
 * arrived doesn't yet mean a changed password.
 */
export const ChangePasswordResult = {
  InternalError: 'internal_error',
  Success: 'success',
  PendingFactors: 'pending_factors',
  Denied: 'denied',
} as const;
export type ChangePasswordResult = In<typeof ChangePasswordResult>;

/**
 * Has no value for success, and `setSmsFactor` declares no data for its answer.
 */
export const SetSmsFactorResult = {
  InternalError: 'internal_error',
  PhoneVerificationNeeded: 'phone_verification_needed',
  PendingFactors: 'pending_factors',
} as const;
export type SetSmsFactorResult = In<typeof SetSmsFactorResult>;

/**
 * Belongs to a single step, so the steps of one client can differ in it.
 */
export const VerificationStatus = {
  Initial: 'initial',
  Filling: 'filling',
  Pending: 'pending',
  Completed: 'completed',
  Failed: 'failed',
} as const;
export type VerificationStatus = In<typeof VerificationStatus>;

/** Who carries a step of the verification out: the app, or an outside identity service. */
export const KycProvider = { Local: 'local', SumSub: 'sum_sub' } as const;
export type KycProvider = In<typeof KycProvider>;

export const TransactionType = { Deposit: 'deposit', Withdraw: 'withdraw' } as const;
export type TransactionType = In<typeof TransactionType>;

/** Only what is not performed yet can be cancelled. */
export const TransactionState = {
  NotPerformed: 'not_performed',
  Performing: 'performing',
  Error: 'error',
  InformationRequested: 'information_requested',
  Cancelled: 'cancelled',
  Sold: 'sold',
  PendingFactors: 'pending_factors',
} as const;
export type TransactionState = In<typeof TransactionState>;

/**
 * The values are what travels: a key can be renamed within the app, a value can't without the
 * server.
 */
export const WalletAccountType = {
  Mt5Prime: 'mt5_prime',
  Mt5Pro: 'mt5_pro',
  Mt5DemoEcn: 'mt5_demo_ecn',
  Mt5DemoPro: 'mt5_demo_pro',
  OvxInvest: 'ovx_invest',
  OvxPro: 'ovx_pro',
} as const;
export type WalletAccountType = In<typeof WalletAccountType>;

export const AccountTypeFilter = { Demo: 'demo', Real: 'real', All: 'all' } as const;
export type AccountTypeFilter = In<typeof AccountTypeFilter>;

/**
 * With netting an instrument has one position that each deal changes; with hedging several can
 * stand side by side, even in opposite directions.
 */
export const PositionModel = { Netting: 'netting', Hedging: 'hedging' } as const;
export type PositionModel = In<typeof PositionModel>;

/**
 * Goes with a news item's `url_content`.
 */
export const InstrumentContentType = { None: 'none', Html: 'html', Pdf: 'pdf' } as const;
export type InstrumentContentType = In<typeof InstrumentContentType>;
