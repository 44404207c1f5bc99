import { fill, type TaggedRecord } from '@core/codec/record';
import { Account, AccountType } from '@sdk/accounts/account';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { UpdateType } from '@sdk/trading/enums';
import {
  AccountFormData,
  DemoAccountResult,
  LkOption,
  type AccountOpeningRequest,
} from '@sdk/users/account-opening';
import { UsersService } from '@sdk/users/users-service';
import { found, on, silently, type Answer } from '../server/answers';
import { copy } from '../trading/floor';
import type { Person } from '../users/people';
import type { World } from '../world';
import type { AccountBook } from './account-book';
import { transfer, type Opening } from './accounts';

const { commands } = UsersService;

/** How the account form calls the leverage of a cash account. */
const CASH = '11111';
const leverages = ['5', '20', '50', '100', CASH];
const currencies = ['USD', 'EUR', 'GBP'];
const DEMO_DEPOSIT = 10_000;

export const openingAnswers = (world: World): readonly Answer[] => [
  on(commands.userLkGetAccountFormData, (request) => accountForm(request)),
  on(commands.userLkCreacteAccount, (request, client) => {
    const isCash = request.accountLeverage === CASH || request.accountTypeCategory === ISK;
    const book = openAccount(world, found(client.person), {
      name: isCash ? 'Cash account' : 'Trading account',
      type: AccountType.AT_REAL_CFD,
      currency: request.accountCurrency ?? 'USD',
      isNetting: request.accountHedge === false || isCash,
      isCash,
      swapFree: request.swapFree ?? false,
    });
    client.release();
    const form = accountForm(request);
    form.accountNumber = String(book.id);
    return form;
  }),
  on(commands.userLkCreateDemoAccount, (_, client) => {
    const book = openAccount(world, found(client.person), { name: 'Demo', type: AccountType.AT_DEMO_CFD });
    client.release();
    return fill(DemoAccountResult, {
      status: 'ok',
      accountNumber: String(book.id),
      accountCurrency: book.currency,
      accountDeposit: String(DEMO_DEPOSIT),
      accountLeverage: '100',
    });
  }),
  ...silently(commands.userEnrollToTraining),
];

/** Opens an account and tells its owner: the figures come first, since no account is shown without them. */
export function openAccount(world: World, person: Person, opening: Opening): AccountBook {
  const { market, accounts, desk } = world;
  const book = accounts.open(person, opening, market.time);
  if (opening.type === AccountType.AT_DEMO_CFD) transfer(book, DEMO_DEPOSIT, market.time, 'Demo deposit');
  desk.positions.reportFigures(book);
  const account: TaggedRecord = copy(Account, book.account, { updateType: UpdateType.UPD_CREATE });
  world.tell(person.login, AccountsService.commands.onAccountUpdated, account);
  return book;
}

const ISK = 'investment_saving_account';

const options = (keys: readonly string[], chosen: string) =>
  keys.map((key) => fill(LkOption, { key, value: key, isSelected: key === chosen ? '1' : '0' }));

function accountForm(request: AccountOpeningRequest): AccountFormData {
  const accountCurrency = request.accountCurrency ?? 'USD';
  const accountLeverage = request.accountLeverage ?? '20';
  return fill(AccountFormData, {
    status: 'ok',
    jurisdiction: 'bz',
    accountTypeCategory: request.accountTypeCategory ?? 'default',
    accountType: request.accountType ?? 'pro',
    accountCurrency,
    accountCurrencyList: options(currencies, accountCurrency),
    accountLeverage,
    accountLeverageList: options(leverages, accountLeverage),
    accountHedge: request.accountHedge ?? true,
    neededShowAgentId: true,
    isIskAvailable: true,
    fullSwapFree: true,
  });
}
