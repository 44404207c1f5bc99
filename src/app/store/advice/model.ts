/*
 * Converts the server's advice records into plain views for the store, and prepares shares,
 * figures and answers for display or sending. The effects call `questionView`, `storedAnswers` and
 * `portfolioView` before they dispatch, so missing ids, names and lists have become 0, empty text
 * or empty lists by the time they reach the state. `portfolioView` also adds the cash, so its
 * positions can go to `shareLabels` as they are.
 */
import { AppRoutes } from '@core/app-routes';
import { pathOf } from '@core/path-of';
import type {
  VexoAdvisingAnswers,
  VexoAdvisingPortfolio,
  VexoAdvisingQuestion,
  VexoAdvisingStats,
} from '@sdk/accounts/advice';

export interface AdviceAnswer {
  readonly questionId: number;
  readonly optionId: number;
}
/** By the question's place, from 0. */
export type AdviceAnswers = ReadonlyMap<number, AdviceAnswer>;

interface Labelled {
  readonly id: number;
  readonly label: string;
  /** A translation key. */
  readonly text: string;
}
export interface AdviceQuestionView {
  readonly question: Labelled;
  readonly options: readonly Labelled[];
}

/** The figures of a portfolio in the order in which they are shown; a slide has room for the primary ones. */
export const investmentIndicators = [
  { key: 'annualizedReturn', primary: true, percent: true },
  { key: 'bestMonthReturn', primary: true, percent: true },
  { key: 'sharpeRatio', primary: true, percent: false },
  { key: 'maxDrawdown', primary: false, percent: true },
  { key: 'ulcerPerformanceIndex', primary: false, percent: false },
  { key: 'annualizedVolatility', primary: true, percent: true },
  { key: 'worstMonthReturn', primary: true, percent: true },
  { key: 'sortinoRatio', primary: false, percent: false },
  { key: 'percentOfProfitableMonths', primary: false, percent: true },
  { key: 'annualTurnover', primary: false, percent: true },
] as const;
/**
 * Follows from the list above, so an entry added there extends this type too; its key must exist
 * in `VexoAdvisingStats`, where `figuresOf` reads it.
 */
export type InvestmentIndicator = (typeof investmentIndicators)[number]['key'];
type Figures = Readonly<Partial<Record<InvestmentIndicator, number | null>>>;

export interface InvestmentPosition {
  readonly instrument: string;
  readonly instrumentDescription?: string | null;
  /** Its share of the portfolio: in percent, or as a fraction where all together are at most 1. */
  readonly volume: number;
}
export interface AdvicePortfolioView {
  /** 24 hexadecimal characters. */
  readonly id: string;
  readonly name: string;
  readonly investmentPositions: readonly InvestmentPosition[];
  readonly investmentStats: { readonly strategyStats: Figures; readonly benchmarkStats: Figures };
}

/**
 * Translations go by label, not by id: option "b" of question "a" has the key `vexoadv.a.b`.
 */
export const questionView = ({ id, label, options }: VexoAdvisingQuestion): AdviceQuestionView => ({
  question: { id: id ?? 0, label: label ?? '', text: `vexoadv.${label}` },
  options: (options ?? []).map((option) => ({
    id: option.id ?? 0,
    label: option.label ?? '',
    text: `vexoadv.${label}.${option.label}`,
  })),
});

/**
 * The place in the server's list becomes the key, whatever the question's id: the first answer
 * gets 0.
 */
export const storedAnswers = ({ answers }: VexoAdvisingAnswers): AdviceAnswers =>
  new Map(
    (answers ?? []).map(({ questionId, optionId }, step) => [
      step,
      { questionId: questionId ?? 0, optionId: optionId ?? 0 },
    ]),
  );

/**
 * A map yields its entries in the order in which they were first set, which needn't be that of the
 * questions.
 */
export const inStepOrder = (answers: AdviceAnswers): AdviceAnswer[] =>
  [...answers].sort(([a], [b]) => a - b).map(([, answer]) => answer);

/** `step` counts from 1. Only a complete questionnaire leads beyond its last question. */
export const canContinue = (answers: AdviceAnswers, step: number, lastStep: number): boolean =>
  answers.has(step - 1) && (step !== lastStep || answers.size === lastStep);

export const portfolioView = (portfolio: VexoAdvisingPortfolio): AdvicePortfolioView => ({
  id: portfolio.id?.toHexString() ?? '',
  name: portfolio.name ?? '',
  investmentPositions: withCash(
    (portfolio.positions ?? []).map(({ instrument, instrumentDescription, volume }) => ({
      instrument: instrument ?? '',
      instrumentDescription,
      volume: volume ?? 0,
    })),
  ),
  investmentStats: {
    strategyStats: figuresOf(portfolio.strategyStats),
    benchmarkStats: figuresOf(portfolio.benchmarkStats),
  },
});

/**
 * Each key is present even without any stats; its value is then undefined, which `figureText`
 * shows as a dash.
 */
const figuresOf = (stats: VexoAdvisingStats | null): Figures =>
  Object.fromEntries(investmentIndicators.map(({ key }) => [key, stats?.[key]]));

/**
 * `Number` drops the zeros that `toFixed` pads with: 39.5 becomes "39.50" and then 39.5 again.
 */
const rounded = (value: number, digits: number) => Number(value.toFixed(digits));

/** Rounded, since 0.2 + 0.4 + 0.3 + 0.1 is more than 1. */
const sumOf = (volumes: readonly number[]) =>
  rounded(
    volumes.reduce((sum, volume) => sum + volume, 0),
    8,
  );

/** What percentages leave of 100 is cash. */
export function withCash(positions: readonly InvestmentPosition[]): readonly InvestmentPosition[] {
  // The sum tells the two units apart: 0.29 and 0.07 make 0.36, so they are fractions and get no
  // cash.
  const sum = sumOf(positions.map(({ volume }) => volume));
  // Two digits are what the labels show, so a smaller rest vanishes: 50 and 49.999 leave 0.001,
  // which becomes 0. Shares of 70 and 40 leave -10, and no cash is added either.
  const rest = rounded(100 - sum, 2);
  return sum > 1 && rest > 0 ? [...positions, { instrument: 'CASH', volume: rest }] : positions;
}

export function shareLabels(volumes: readonly number[]): string[] {
  // Needs the shares of the whole portfolio at once, cash included: 0.5 alone would read 50%, but
  // beside 99.5 the sum is 100 and it reads 0.5%.
  const factor = sumOf(volumes) <= 1 ? 100 : 1;
  return volumes.map((volume) => `${rounded(volume * factor, 2)}%`);
}

/** With every digit that it came with, and never with an exponent. */
export function figureText(value: number | null | undefined, isPercent: boolean): string {
  // Tested for absence and not for falsity, since 0 is a figure to be shown.
  if (value === null || value === undefined) return '–';
  // `|| 0` turns -0 into 0, which would otherwise print with its sign. Without the digits option
  // the format stops at three decimals, and 12345.678901 would read 12345.679.
  const digits = (value || 0).toLocaleString('en-US', { useGrouping: false, maximumSignificantDigits: 21 });
  return isPercent ? `${digits}%` : digits;
}

/** The client waits there for his plan to start. */
export const isAtFinalize = (address: string): boolean =>
  pathOf(address) === `/${AppRoutes.VEXOADVISING}/${AppRoutes.VEXOADVISING_FINALIZE}`;
