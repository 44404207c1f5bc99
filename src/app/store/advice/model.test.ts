/*
 * Checks the pure functions of the advice model, mostly by tables: how shares and figures read,
 * when the questionnaire leads on and in which order its answers are sent.
 */
import { canContinue, figureText, inStepOrder, shareLabels, withCash } from './model';

/**
 * `answered(0, 2)` holds the questions 1 and 3 at the places 0 and 2; as ids and places differ,
 * mixing them up would show.
 */
const answered = (...steps: number[]) =>
  new Map(steps.map((step) => [step, { questionId: step + 1, optionId: 1 }]));

describe('the shares of a portfolio', () => {
  it.each<[number[], string]>([
    [[40, 30, 20], '40% 30% 20% CASH 10%'],
    [[33.333, 33.333], '33.33% 33.33% CASH 33.33%'],
    [[60, 39.5], '60% 39.5% CASH 0.5%'],
    [[0.5, 99.5], '0.5% 99.5%'],
    [[50, 49.999], '50% 50%'],
    [[70, 40], '70% 40%'],
    [[0.2, 0.4, 0.3, 0.1], '20% 40% 30% 10%'],
    [[0.29, 0.07], '29% 7%'],
    [[1], '100%'],
    [[], ''],
  ])('%j read "%s"', (volumes, expected) => {
    const positions = withCash(volumes.map((volume) => ({ instrument: '', volume })));
    // The labels are made once cash is added, as their scale depends on the sum of the whole
    // portfolio.
    const labels = shareLabels(positions.map(({ volume }) => volume));
    expect(positions.map(({ instrument }, i) => `${instrument} ${labels[i]}`.trim()).join(' ')).toBe(
      expected,
    );
  });
});

describe('a figure', () => {
  it.each([
    [12.5, true, '12.5%'],
    [-1.37, false, '-1.37'],
    [12345.678901, false, '12345.678901'],
    [1e-7, true, '0.0000001%'],
    [-0, true, '0%'],
    [null, true, '–'],
  ])('%s reads as it came', (value, isPercent, text) => expect(figureText(value, isPercent)).toBe(text));
});

describe('the answers', () => {
  it.each([
    [[], 1, false],
    [[0], 1, true],
    [[0], 2, false],
    [[1], 2, true],
    [[0, 2], 3, false],
    [[0, 1, 2], 3, true],
  ])('%j at question %i of three lead on: %s', (steps, step, expected) =>
    expect(canContinue(answered(...steps), step, 3)).toBe(expected),
  );

  // Sorted as text, 10 would come before 2.
  it('are sent in the order of the questions', () =>
    expect(inStepOrder(answered(10, 0, 2)).map(({ questionId }) => questionId)).toEqual([1, 3, 11]));
});
