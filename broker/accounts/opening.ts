/*
 * Answers the requests of the account form and opens real and demo accounts. accountForm() makes
 * both the form to show and the reply to a finished request, which then gets either an account
 * number or an error. Both kinds of account go through openAccount(), which opens the book, funds
 * a demo and tells the owner before the handler replies.
 */
import { fill } from '@core/codec/record';
import { Account, AccountType } from '@sdk/accounts/account';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { UpdateType } from '@sdk/trading/enums';
import {
  AccountFormData,
  DemoAccountResult,
  LkOption,
  type AccountOpeningRequest,
} from '@sdk/users/account-opening';
import { LkFieldError } from '@sdk/users/login';
import { UsersService } from '@sdk/users/users-service';
import { found, on, type Answer } from '../server/answers';
import { copy } from '../trading/floor';
import type { Person } from '../users/people';
import type { World } from '../world';
import type { AccountBook } from './account-book';
import { DEMO_DEPOSIT, fundDemo, type Opening } from './accounts';

const { commands } = UsersService;

/** How the account form calls the leverage of a cash account. */
const CASH = '11111';
/**
 * Compared as text with the request after its "1:" is removed, so the entries have to stay bare
 * numbers.
 */
const leverages = ['5', '20', '50', '100', CASH];
const currencies = ['USD', 'EUR', 'GBP'];
const iskCurrencies = ['EUR'];
const UNKNOWN_AGENT = 'nobody';

export const openingAnswers = (world: World): readonly Answer[] => [
  on(commands.userLkGetAccountFormData, (request, client) => accountForm(request, client.person)),
  on(commands.userLkCreacteAccount, (request, client) => {
    const form = accountForm(request, client.person);
    if (request.agentId === UNKNOWN_AGENT) {
      const refusal = {
        field: 'agent_id',
        code: 'errors/agent_not_found',
        message: 'There is no agent with this code',
      };
      // A refusal of the form is an ordinary answer with an error in it, not a thrown one. It
      // returns before openAccount(), so no account is left behind.
      form.status = 'error';
      form.errorFields = [fill(LkFieldError, refusal)];
      return form;
    }
    // Either sign is enough: the cash leverage, or the savings category with whatever leverage.
    const isCash = request.accountLeverage === CASH || request.accountTypeCategory === ISK;
    // A cash account is netting whatever the request says about hedging. For others only an
    // explicit false makes it so; a missing value means hedging, as in the form.
    const book = openAccount(world, found(client.person), {
      name: isCash ? 'Cash account' : 'Trading account',
      type: AccountType.AT_REAL_CFD,
      currency: form.accountCurrency ?? 'USD',
      isNetting: request.accountHedge === false || isCash,
      isCash,
      swapFree: request.swapFree ?? false,
    });
    client.release();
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
  on(commands.userEnrollToTraining, (request) => world.enrolments.add(request)),
];

/** Opens an account and tells its owner. Its figures are the app's to ask for. */
export function openAccount(world: World, person: Person, opening: Opening): AccountBook {
  const { market, accounts } = world;
  const book = accounts.open(person, opening, market.time);
  // Only a demo account gets money here; a real one is opened without a deposit.
  if (opening.type === AccountType.AT_DEMO_CFD) fundDemo(book, market.time);
  // Marked as created, where later changes are told as updates by changed() in answers.ts.
  const account = copy(Account, book.account, { updateType: UpdateType.UPD_CREATE });
  world.tell(person.login, AccountsService.commands.onAccountUpdated, account);
  return book;
}

/**
 * Stands below a function that uses it, which works because the handlers run only after the module
 * has loaded.
 */
const ISK = 'investment_saving_account';

/**
 * The selection is told as the text "1" or "0". If the chosen key is not in the list, as with a
 * leverage of 30, no option is selected.
 */
const options = (keys: readonly string[], chosen: string) =>
  keys.map((key) => fill(LkOption, { key, value: key, isSelected: key === chosen ? '1' : '0' }));

function accountForm(request: AccountOpeningRequest, person: Person | null | undefined): AccountFormData {
  const offered = request.accountTypeCategory === ISK ? iskCurrencies : currencies;
  // A currency that is not on offer gives way to the first that is: USD for a savings account
  // becomes EUR.
  const accountCurrency = offered.find((currency) => currency === request.accountCurrency) ?? offered[0]!;
  // the form of a personal-area client sends the text in place of the key
  const accountLeverage = request.accountLeverage?.replace(/^1:/, '') || '20';
  // Repeats the choices of the request with the gaps filled. By now a leverage of "1:50" is "50",
  // and a missing or empty one is "20".
  return fill(AccountFormData, {
    status: 'ok',
    jurisdiction: person?.user.tags?.[0]?.toLowerCase() ?? null,
    accountTypeCategory: request.accountTypeCategory ?? 'default',
    accountType: request.accountType ?? 'pro',
    accountCurrency,
    accountCurrencyList: options(offered, accountCurrency),
    accountLeverage,
    accountLeverageList: options(leverages, accountLeverage),
    accountHedge: request.accountHedge ?? true,
    neededShowAgentId: true,
    isIskAvailable: true,
    fullSwapFree: true,
  });
}
