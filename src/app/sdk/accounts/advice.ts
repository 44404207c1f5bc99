import { child, double, id, list, text, uint } from '@core/codec/fields';
import { record } from '@core/codec/record';

export class VexoAdvisingQuestion extends record({
  id: uint(1),
  /** Part of the key of the text to be shown, as in options and portfolios. */
  label: text(2),
  options: list(3, () => VexoAdvisingOption),
}) {}

export class VexoAdvisingOption extends record({ id: uint(1), label: text(2) }) {}

export class VexoAdvisingAnswer extends record({ questionId: uint(1), optionId: uint(2) }) {}

/** A completed questionnaire, in the order of the questions. */
export class VexoAdvisingAnswers extends record({
  answers: list(1, () => VexoAdvisingAnswer),
  login: text(2),
  userId: id(3),
  timestamp: uint(4),
  accountId: uint(5),
}) {}

export class VexoAdvisingPortfolio extends record({
  id: id(1),
  name: text(2),
  positions: list(3, () => VexoAdvisingPosition),
  strategyStats: child(4, () => VexoAdvisingStats),
  benchmarkStats: child(5, () => VexoAdvisingStats),
  watchlistId: id(6),
}) {}

export class VexoAdvisingPosition extends record({
  instrument: text(1),
  /** Share of the portfolio in percent. */
  volume: double(2),
  instrumentDescription: text(3),
  feedId: uint(4),
}) {}

export class VexoAdvisingStats extends record({
  annualizedReturn: double(1),
  bestMonthReturn: double(2),
  sharpeRatio: double(3),
  maxDrawdown: double(4),
  ulcerPerformanceIndex: double(5),
  annualizedVolatility: double(6),
  worstMonthReturn: double(7),
  sortinoRatio: double(8),
  percentOfProfitableMonths: double(9),
  annualTurnover: double(10),
}) {}

/** Attaches a portfolio to an account; the answer names the watchlist made for it. */
export class VexoAdvisingSelection extends record({
  portfolioId: id(1),
  accountId: uint(2),
  watchlistName: text(3),
  watchlistId: id(4),
}) {}
