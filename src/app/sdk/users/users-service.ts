import {
  CMD_USER_AUTHORIZE,
  NTF_USER_CAPTCHA_MODE_CHANGED,
  NTF_USER_CHANGED,
  NTF_USER_LK_TOKEN_NOT_VALID,
} from '@core/network/message-ids';
import { command, commandService, notification } from '../command-service';
import {
  AccountFormData,
  AccountOpeningRequest,
  DemoAccountRequest,
  DemoAccountResult,
  TrainingEnrollment,
} from './account-opening';
import { AuthTokenCheck, AuthorizeRequest, AuthorizeResponse, CaptchaMode, LkTokenNotValid } from './login';
import { Namespace } from './namespace';
import {
  EquipmentCheck,
  LkRegisterRequest,
  LkRegisterResult,
  LkRegistrationForm,
  LkUrl,
  UserLocation,
} from './registration';
import { LayoutRename, User, UserFilter, UserGroup, UserLayout, UserSession } from './user';

// prettier-ignore
const accountForm = [
  'accountTypeCategory', 'accountTerminal', 'accountType', 'accountCurrency', 'accountLeverage',
  'accountHedge', 'accountPassword', 'agentId',
] as const;

// prettier-ignore
export class UsersService extends commandService({
  // Login
  userAuthorize: command(CMD_USER_AUTHORIZE, AuthorizeRequest, ['token', 'tempCode', 'login', 'password',
    'deviceId', 'authProvider', 'jurisdiction', 'connectionName', 'language', 'captchaToken', 'appVersion'],
    AuthorizeResponse),
  userCheckAuthToken: command(1210, AuthTokenCheck, ['tempAuthCode!']),
  userSetCaptchaMode: command(1226, CaptchaMode, ['enabled!']),
  userGetCaptchaMode: command(1227, CaptchaMode),
  userAuthorizeLk2: command(1229, AuthorizeResponse),
  onUserLkTokenNotValid: notification(NTF_USER_LK_TOKEN_NOT_VALID, LkTokenNotValid),
  onUserCaptchaModeChanged: notification(NTF_USER_CAPTCHA_MODE_CHANGED, CaptchaMode),
  onUserLoginDoneInternal: notification(113),
  onUserRegistered: notification(114),

  // Registration and second factors
  userGetLkUrl: command(1211, LkUrl),
  userLkCheckEquipment: command(1212, EquipmentCheck, ['phone', 'birthday', 'code', 'totp', 'deviceId!'],
    AuthorizeResponse),
  userLkRegistrationForm: command(1213, LkRegistrationForm, ['country', 'locale', 'timezone', 'calendar',
    'jurisdiction'], LkRegistrationForm),
  userLkRegister: command(1214, LkRegisterRequest, ['email!', 'phone!', 'phoneCode', 'jurisdiction!',
    'language!', 'countryCode', 'firstName!', 'lastName!', 'captchaToken', 'connectionName!', 'affiliateCode',
    'agreements', 'showCountrySelection', 'source', 'timezoneOffset', 'calendar', 'locale'],
    LkRegisterResult),
  userLkResendCode: command(1215, EquipmentCheck, ['deviceId!']),
  userLkGetLocation: command(1216, UserLocation),
  userLkForgetMe: command(1217),
  userSetSessionLanguage: command(1222, AuthorizeRequest, ['language']),

  // Accounts and trainings
  userLkGetAccountFormData: command(1218, AccountOpeningRequest, accountForm, AccountFormData),
  userLkCreacteAccount: command(1219, AccountOpeningRequest, [...accountForm, 'agreementFlags', 'swapFree'],
    AccountFormData),
  userLkCreateDemoAccount: command(1220, DemoAccountRequest, ['accountConfigType'], DemoAccountResult),
  userEnrollToTraining: command(1228, TrainingEnrollment, ['name', 'phone', 'email']),

  // Users
  userCreateSingleGroup: command(80, User, ['login!'], User),
  userUpdateSingleGroup: command(81, User, ['login']),
  userDrop: command(82, User, ['id!']),
  userGet: command(83, User, ['id', 'login'], User),
  userGetAllGroup: command(84, UserFilter, ['user!'], User),
  userGetAll: command(85, UserFilter, ['user'], [User]),
  userPwdGet: command(86, User, ['id', 'namespaceId', 'login'], User),
  userPwdChange: command(87, User, ['id!']),
  userPwdCheck: command(88, User, ['id', 'namespaceId', 'login', 'passwordHash']),
  userIsLoginAvailable: command(89, User, ['login!']),
  userLogout: command(91),
  userVerifyEmail: command(500, User, ['login!', 'hashcode!']),
  userSendverificationemail: command(501, User, ['login!']),
  userResetPassword: command(502, User, ['login!', 'namespaceId', 'email', 'hashcode', 'passwordHash']),
  userCreate: command(1010, User, ['login!', 'groups!', 'passwordHash!', 'flags'], User),
  userUpdate: command(1011, User, ['id', 'login', 'passwordHash', 'language', 'personalDataProcessing',
    'groups', 'flags', 'dateRegistration', 'firstName', 'lastName', 'identity', 'email', 'phone',
    'addressCountry', 'addressZip', 'addressState', 'addressCity', 'addressAddress', 'comment', 'misc',
    'namespaceId', 'hashcode', 'affiliateId', 'isAffiliate', 'merchantInfo', 'tags', 'rememberMe',
    'copyTradeAgreed', 'welcomeTourDone']),
  userGetAllEditable: command(1100, UserFilter, ['user'], [User]),
  userGetAllNonEditable: command(1101, UserFilter, ['user'], [User]),
  userGetByLoginOrNickname: command(1102, UserFilter, ['user!'], [User]),
  onUserInfo: notification(83, User),
  onUserChanged: notification(NTF_USER_CHANGED, User),
  onUserLogoutInternal: notification(99, UserSession),
  onUserLogoutDoneInternal: notification(108),
  onUserProperties: notification(109),

  // Namespaces
  namespaceCreate: command(100, Namespace, ['name!', 'origins!'], Namespace),
  namespaceUpdate: command(101, Namespace, ['id!', 'registrationType', 'name', 'description',
    'registrationUrl', 'origins', 'customSocialLink', 'terminalLink', 'smtpServer', 'smtpPort', 'smtpLogin',
    'smtpPassword', 'smtpSenderName', 'smtpSenderEmail', 'smtpReplyTo', 'smtpAuth', 'mailVerificationUrl',
    'displayName', 'signupSize', 'forgottenPasswordUrl', 'trademark', 'logos', 'hasBranding', 'trademarkLink',
    'loginUrl', 'loginType', 'language', 'tradingEnabled', 'userAccountWalletsTransfers',
    'internalCellTransfers', 'externalTransferLink', 'accountWalletAC', 'userWalletAC',
    'accountWalletCurrencies', 'userWalletCurrencies', 'walletsEnabled', 'inheritWalletSettings',
    'inheritAccountSettings', 'defaultAccountGroup', 'allowUsersToCreateNewAccounts']),
  namespaceDelete: command(102, Namespace, ['id!']),
  namespaceGet: command(103, Namespace, ['name', 'origins', 'id'], Namespace),
  namespaceGetAll: command(104, Namespace, ['name', 'origins', 'id'], [Namespace]),
  namespaceByOrigin: command(108, Namespace, ['origins!'], Namespace),
  namespaceDescendant: command(127, Namespace, ['id!', 'parentId!']),
  namespaceRoot: command(128, Namespace, ['id!'], Namespace),
  namespaceWithFields: command(129, Namespace, ['id!'], Namespace),
  namespaceGetTree: command(1200, Namespace, ['id!'], [Namespace]),
  namespaceGetBranding: command(1203, Namespace, ['id!'], Namespace),
  namespaceTradingStatus: command(1204, Namespace, ['name', 'origins', 'id']),
  onNamespaceChanged: notification(106, Namespace),
  onNamespaceInfo: notification(107, Namespace),

  // Groups and layouts
  userGroupCreate: command(65, UserGroup, ['name!'], UserGroup),
  userGroupUpdate: command(66, UserGroup, ['id!'], UserGroup),
  userGroupDrop: command(67, UserGroup, ['id!']),
  userGroupGet: command(68, UserGroup, ['id'], UserGroup),
  userGroupGetAll: command(69, UserGroup, ['namespaceId'], [UserGroup]),
  userGroupGetUsable: command(72, UserGroup, ['namespaceId'], [UserGroup]),
  userUpdateLayout: command(1206, UserLayout, ['layoutName!', 'attributes!']),
  userGetAllLayouts: command(1207, [UserLayout]),
  userRenameLayout: command(1208, LayoutRename, ['oldLayoutName!', 'newLayoutName!']),
  userDeleteLayout: command(1209, UserLayout, ['layoutName!']),
  onUserGroupChanged: notification(71, UserGroup),
  onUserLayouts: notification(110, [UserLayout]),
}) {}
