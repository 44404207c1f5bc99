/*
 * Chooses model portfolios by how bold a client's answers are, remembers those answers for each
 * account and writes a chosen portfolio into the account. The constructor prepares the accounts in
 * `advised`, and takes one of them through the same proposing and linking that a client's commands
 * use. Answers live in memory only, under the account book object itself.
 */
import { fill } from '@core/codec/record';
import { VexoAdvisingAnswer } from '@sdk/accounts/advice';
import type { AccountBook } from '../accounts/account-book';
import type { Accounts } from '../accounts/accounts';
import { refusal } from '../server/answers';
import type { People } from '../users/people';
import { idOf, models, type Model } from './portfolios';
import { boldnessOf, questions } from './questions';

const TAG = 'vexoadvising_menu';
const PROPOSALS = 3;

/** The accounts that are offered advice. One begins with a plan, and with the options that led to it. */
const advised = [
  { email: 'trader@orvexa.test', name: 'Main account' },
  { email: 'trader@orvexa.test', name: 'Euro account', options: [2, 2, 1, 2, 2] },
  { email: 'investor@orvexa.test', name: 'Dollars' },
];

/** Keeps what each account has answered, and links accounts to portfolios. */
export class Adviser {
  private readonly answers = new Map<AccountBook, VexoAdvisingAnswer[]>();

  constructor(people: People, accounts: Accounts) {
    for (const { email, name, options } of advised) {
      const book = accounts.of(people.find(email)!).find(({ account }) => account.name === name)!;
      book.account.tags = [TAG];
      if (!options) continue;
      // `options` holds places counted from 0, one for each question in order. Places 2, 2, 1, 2,
      // 2 score 2/3, 2/3, 1/2, 2/3 and 1, a mean of 0.7, which is exactly growth.
      const answers = questions.map((question, i) =>
        fill(VexoAdvisingAnswer, { questionId: question.id, optionId: question.options![options[i]!]!.id }),
      );
      // The tag has to be set by now, or `link` would refuse.
      this.link(book, this.propose(book, answers)[0]!);
    }
  }

  /** The best fit first. */
  propose(book: AccountBook, answers: readonly VexoAdvisingAnswer[]): Model[] {
    // Comes before the answers are stored, because it throws on an unknown question or option and
    // the old answers must then stay. New ones replace the old as a whole.
    const boldness = boldnessOf(answers);
    this.answers.set(
      book,
      answers.toSorted((a, b) => a.questionId! - b.questionId!),
    );
    const distance = (model: Model) => Math.abs(model.boldness - boldness);
    return models.toSorted((a, b) => distance(a) - distance(b)).slice(0, PROPOSALS);
  }

  answersOf(book: AccountBook): VexoAdvisingAnswer[] {
    return this.answers.get(book) ?? [];
  }

  link({ account }: AccountBook, { name }: Model): void {
    if (!account.tags?.includes(TAG)) throw refusal('This account is not offered automated advice');
    account.vexoadvisingPortfolioId = idOf(name);
  }
}
