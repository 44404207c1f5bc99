/*
 * Sends ten deposits or withdrawals through the money screens, with a random act between the
 * steps, and checks that the broker lists the same ones. The rounds share one page, the books and
 * the cashier. Each notes type, account number and amount in `sent`, and after the last round the
 * cashier's lists are boiled down to the same wording and compared. That works because a round is
 * known by its amount, so amounts must differ between rounds.
 */
import { setTimeout as pause } from 'node:timers/promises';
import { expect } from '@playwright/test';
import { openCashier } from '../accounts/cashier';
import { button, visit } from '../support/fixtures';
import { clients } from '../support/screens';
import { openBooks } from '../support/books';
import { acts, memberActs, picker } from './acts';
import { test } from './still-world';

const ROUNDS = 10;
const LOGIN = 'funds@orvexa.test';

const meanwhile = ['names', 'hides', 'opens an account', 'books', 'waits', 'looks', 'lags', 'cuts', 'pauses'];
const bankDetails = {
  iban: 'DE89370400440532013000',
  swift: 'COBADEFF',
  bankAddress: '1 High Street',
  benefName: 'Frida Lorenz',
  benefAddress: '2 High Street',
};

test('money goes once, in the amount and to or from the account that the client has read', async ({
  page,
  broker: { controls: broker },
}) => {
  await clients.member(page);
  const books = await openBooks(broker, LOGIN);
  const cashier = await openCashier(broker, LOGIN);
  const account = page.locator('kx-money-start button.kx-card');
  const choices = page.locator('kx-account-withdraw-select button');
  const sent: string[] = [];
  for (let round = 0; round < ROUNDS; round++) {
    const pick = picker('money', round);
    const type = pick(['deposit', 'withdraw']);
    // known again by its amount
    const amount = 40 + round;
    let story = `${round}: ${type}`;
    const goOn = async () => {
      const act = pick(meanwhile);
      story += `, ${act}`;
      // On a name that both have, the one from `memberActs` counts.
      await { ...acts, ...memberActs }[act]!({ page, broker, books, cashier, address: '', pick });
    };
    const late = pick([0, 300, 900]);
    // Holds back the round's requests by one delay. The route is taken off when the round ends,
    // and requests still being held then raise no error.
    await page.route('**/v1/**', async (route) => {
      await pause(late);
      // the page may have dropped it
      await route.continue().catch(() => {});
    });

    await visit(page, `/accounts/transactions/${type}`);
    await expect(account).toContainText('#');
    await goOn();
    if (pick([true, false])) {
      await account.click();
      await choices.first().waitFor();
      await pick(await choices.all()).click();
      await expect(choices).toHaveCount(0);
    }
    await goOn();
    // Read after the last act before the tap on Continue, since an act or the choice above may
    // have changed the account.
    const read = /#(\d+)/.exec(await account.innerText())![1]!;
    await button(page, 'Continue').click();
    await goOn();
    if (type === 'withdraw') {
      const bank = page.locator('kx-withdraw-bank');
      for (const [name, value] of Object.entries(bankDetails))
        await bank.locator(`#${name} input`).fill(value);
      await bank.locator('ion-button', { hasText: 'Continue' }).click();
      await goOn();
    }
    await page.getByTestId('custom-amount-input').fill(`${amount}`);
    await goOn();
    // Tapped twice on purpose: a second transaction would add a line to `made` and fail the last
    // comparison.
    await page.locator(`kx-${type}-amount ion-button`).last().dblclick();
    await goOn();
    const detail = page.locator('kx-transaction-info');
    await expect(detail, story).toContainText(`${amount}.00`);
    await expect.soft(detail, story).toContainText(read);
    await expect(page.locator('ion-modal')).toHaveCount(0);
    sent.push(`${type} ${read} ${amount}.00`);
    broker.answerLate(0);
    await page.unrouteAll({ behavior: 'ignoreErrors' });
  }
  const lists = await Promise.all(books.all.map(({ id }) => cashier.transactions(id!)));
  // Keeps amounts from 40 up to but not including 50, so other transactions of the client drop
  // out. Round 3 has 43 and gives a line that ends in "43.00".
  const made = lists
    .flatMap(({ list }) => list)
    .map(({ type, deposit, withdraw }) => ({ type, ...(deposit ?? withdraw)! }))
    .filter(({ amount: { value } }) => Number(value) >= 40 && Number(value) < 40 + ROUNDS)
    .map(({ type, account, amount }) => `${type} ${account} ${amount.value}`);
  expect(made.sort()).toEqual(sent.sort());
  books.close();
});
