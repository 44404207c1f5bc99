/*
 * Lists the personal area's profile operations as data, with the shapes of what they send and
 * receive. Each entry ties a method and a path to a body and an answer, and `ProfileApi` is built
 * from the table. The shapes exist for the compiler alone: nothing here checks an answer when it
 * arrives. `VerificationStep` also describes what the notification socket pushes.
 */
import type {
  CaptchaVersion,
  ChangePasswordResult,
  ExternalService,
  KycProvider,
  SmsCheckResult,
  VerificationStatus,
} from './codes';
import { body, data, open, requiredQuery, signed } from './operations';

/**
 * Each field may be missing, `factors` too, so an absent `sms` has to be told apart from false
 * where that matters.
 */
export interface PersonalInfo {
  readonly first_name?: string;
  readonly last_name?: string;
  readonly email?: string;
  readonly jurisdiction?: string;
  /** The second factors that are switched on. */
  readonly factors?: { readonly sms?: boolean };
}

/** A step by which a client proves who they are. */
export interface VerificationStep {
  readonly name: string;
  readonly provider: KycProvider;
  readonly status: VerificationStatus;
  /** The server's own texts. */
  readonly title?: string;
  readonly description?: string;
  readonly button?: string;
}

/**
 * The captcha is optional, but its value and version come only as a pair.
 */
interface Registration {
  readonly email: string;
  readonly password: string;
  readonly captcha_token?: { readonly value: string; readonly type: CaptchaVersion };
}
/**
 * A login sends what a registration does, and in addition whether to remember the client.
 */
interface Authorization extends Registration {
  readonly remember_me: boolean;
}
/**
 * Serves both ways: as the answer to a login or registration, and within the body of
 * `authorizeExternal`.
 */
interface Token {
  readonly access_token: string;
}

/**
 * Left without the annotation `Operations`, which would widen each entry and lose the types that
 * `ParametersOf` and `DataOf` read. The key in front of `body` is the field that a caller fills
 * in. A path alone doesn't name an operation: /v1/profile/factor/sms is `resendSms` with GET,
 * `checkSms` with PUT and `setSmsFactor` with POST. Entries without `data` have an answer of type
 * unknown, and an empty {} only holds the place of the parameters before it.
 */
export const profileOperations = {
  authorize: open(
    'POST /v1/profile/authorize',
    { authorizationRequestBody: body<Authorization>() },
    data<Token>(),
  ),
  authorizeExternal: open(
    'POST /v1/profile/authorize_external',
    { authorizationExternalRequestBody: body<Token & { service: ExternalService }>() },
    data<Token>(),
  ),
  changeLang: signed('PUT /v1/profile/lang', { changeLangRequestBody: body<object>() }),
  changePassword: signed(
    'POST /v1/profile/change_password',
    { changePasswordRequestBody: body<{ old_password: string; new_password: string }>() },
    data<{ result: ChangePasswordResult }>(),
  ),
  checkSms: signed(
    'PUT /v1/profile/factor/sms',
    { checkSmsRequestBody: body<{ code: string }>() },
    data<{ result: SmsCheckResult }>(),
  ),
  createUserByAdmin: signed('POST /v1/profile/create', { createUserByAdminRequestBody: body<object>() }),
  editPerson: signed('PUT /v1/profile/edit_person', { editPersonRequestBody: body<object>() }),
  getInfo: signed('GET /v1/profile/info', {}, data<PersonalInfo>()),
  getKYCPhoneToken: signed('GET /v1/profile/kyc_token_phone', {}, data<{ token: string }>()),
  getKYCToken: signed(
    'GET /v1/profile/kyc_token',
    { name: requiredQuery<string>() },
    data<{ token: string }>(),
  ),
  getVerifications: signed(
    'POST /v1/profile/get_verifications',
    {},
    data<{ verifications: VerificationStep[] }>(),
  ),
  logout: signed('POST /v1/profile/logout'),
  register: open('POST /v1/profile/register', { registerRequestBody: body<Registration>() }, data<Token>()),
  resendCode: signed('POST /v1/profile/resend_code'),
  resendSms: signed('GET /v1/profile/factor/sms'),
  resetPasswordCheck: open('POST /v1/profile/reset_password/check', {
    resetPasswordCheckRequestBody: body<{ reset_token: string; code: string }>(),
  }),
  resetPasswordConfirm: open('POST /v1/profile/reset_password/confirm', {
    resetPasswordConfirmRequestBody: body<{ reset_token: string; new_password: string }>(),
  }),
  resetPasswordInit: open('POST /v1/profile/reset_password/init', {
    resetPasswordInitRequestBody: body<{ email: string }>(),
  }),
  setInfo: signed('PUT /v1/profile/info', { setInfoRequestBody: body<object>() }),
  setSmsFactor: signed('POST /v1/profile/factor/sms', {
    setSmsFactorRequestBody: body<{ is_factor_required: boolean }>(),
  }),
  verifyEmail: signed('POST /v1/profile/verify_email', {
    verificationRequestBody: body<{ code: string }>(),
  }),
};
