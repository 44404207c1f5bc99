import { bool, list, text, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';
import { LkFieldError } from './login';

export class LkOption extends record({ key: text(1), value: text(2), isSelected: text(3) }) {}

export class AccountOpeningRequest extends record({
  accountTypeCategory: text(1),
  accountTerminal: text(2),
  accountType: text(3),
  accountCurrency: text(4),
  /** "11111" means a cash account. */
  accountLeverage: text(5),
  accountHedge: bool(6),
  accountPassword: text(7),
  agentId: text(8),
  agreementFlags: uint(9),
  swapFree: bool(10),
}) {}

export class AccountFormData extends record({
  status: text(1),
  accountNumber: text(2),
  accountTypeCategory: text(3),
  accountTypeCategoryList: list(4, () => LkOption),
  neededShowAccountTypeCategory: bool(5),
  accountTerminal: text(6),
  accountTerminalList: list(7, () => LkOption),
  neededShowAccountTerminal: bool(8),
  accountType: text(9),
  accountTypeList: list(10, () => LkOption),
  neededShowAccountType: bool(11),
  accountCurrency: text(12),
  accountCurrencyList: list(13, () => LkOption),
  accountLeverage: text(14),
  accountLeverageList: list(15, () => LkOption),
  neededShowLeverageWarning: bool(16),
  accountPassword: text(17),
  neededShowAgentId: bool(18),
  agentId: text(19),
  errorFields: list(20, () => LkFieldError),
  globalError: text(21),
  jurisdiction: text(22),
  accountHedge: bool(23),
  accountHedgeList: list(24, () => LkOption),
  neededShowAccountHedge: bool(25),
  isIskAvailable: bool(26),
  fullSwapFree: bool(27),
}) {}

export class DemoAccountRequest extends record({ accountConfigType: text(1) }) {}

export class DemoAccountResult extends record({
  status: text(1),
  accountNumber: text(2),
  accountPassword: text(3),
  accountDeposit: text(4),
  accountCurrency: text(5),
  accountLeverage: text(6),
  errorFields: list(7, () => LkFieldError),
  globalError: text(8),
}) {}

export class TrainingEnrollment extends record({ name: text(1), phone: text(2), email: text(3) }) {}
