/*
 * Connects the advice commands of the accounts service to the adviser, the market and the
 * watchlists. Requests that name an account go through `bookOf` with the asking client, and those
 * that name a portfolio find its model by id. Only a selection changes the account and makes a
 * watchlist; proposing stores the answers, and the rest just read.
 */
import type { InstanceId } from '@core/codec/instance-ids';
import { fill } from '@core/codec/record';
import { AccountsService } from '@sdk/accounts/accounts-service';
import { VexoAdvisingAnswers, VexoAdvisingSelection } from '@sdk/accounts/advice';
import { changed } from '../accounts/answers';
import { rowsOf, type Watchlists } from '../market/watchlists';
import { found, on, type Answer } from '../server/answers';
import type { World } from '../world';
import { idOf, listingsOf, models, portfolioOf } from './portfolios';
import { questions } from './questions';

const { commands } = AccountsService;

/** Automated advice. A plan ends by a change of its account. */
export function adviceAnswers(world: World, watchlists: Watchlists): readonly Answer[] {
  const { adviser, market } = world;
  // Called without its object from here on, so it must not depend on `this`.
  const { bookOf } = world.accounts;
  // Ids are derived from the names again for each comparison; a null id matches no model.
  const modelOf = (id: InstanceId | null) => found(models.find(({ name }) => id?.isEquals(idOf(name))));
  return [
    on(commands.accountVexoadvisingQuestions, () => questions),
    on(commands.accountVexoadvisingPortfolios, ({ accountId, answers }, client) =>
      adviser.propose(bookOf(client, accountId), answers ?? []).map((model) => portfolioOf(market, model)),
    ),
    on(commands.accountVexoadvisingSelect, ({ accountId, portfolioId, watchlistName }, client) => {
      const [book, model] = [bookOf(client, accountId), modelOf(portfolioId)];
      // Linking can refuse, so it comes before the watchlist is made, and a refused selection
      // leaves none behind.
      adviser.link(book, model);
      const { id } = watchlists.create(client, watchlistName, rowsOf(listingsOf(market, model)));
      // Built after the link, so the owner is told of the account with its new plan.
      world.tell(book.owner, commands.onAccountUpdated, changed(book));
      return fill(VexoAdvisingSelection, { accountId, portfolioId, watchlistName, watchlistId: id });
    }),
    on(commands.accountVexoadvisingGetPortfolio, ({ id }) => portfolioOf(market, modelOf(id))),
    on(commands.accountVexoadvisingGetAnswers, ({ accountId }, client) =>
      fill(VexoAdvisingAnswers, { accountId, answers: adviser.answersOf(bookOf(client, accountId)) }),
    ),
  ];
}
