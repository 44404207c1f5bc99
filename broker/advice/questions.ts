/*
 * Builds the questionnaire with its numbered questions and options, and turns a client's answers
 * into a boldness between 0 and 1. The order in the table matters twice: it gives the ids, and the
 * place of an option is its score.
 */
import { fill } from '@core/codec/record';
import { VexoAdvisingOption, VexoAdvisingQuestion, type VexoAdvisingAnswer } from '@sdk/accounts/advice';
import { refusal } from '../server/answers';

/** The options of each go from the most cautious to the boldest. */
const questionnaire = {
  goal: ['keep', 'income', 'grow', 'maximum'],
  horizon: ['year', 'three', 'ten', 'longer'],
  experience: ['none', 'some', 'much'],
  fall: ['sell', 'reduce', 'hold', 'buy'],
  savings: ['most', 'half', 'little'],
};

/**
 * The fourth option of question 4 gets 44. Ids stay distinct between questions while none has more
 * than ten options.
 */
export const questions = Object.entries(questionnaire).map(([label, options], index) =>
  fill(VexoAdvisingQuestion, {
    id: index + 1,
    label,
    options: options.map((option, place) =>
      fill(VexoAdvisingOption, { id: (index + 1) * 10 + place + 1, label: option }),
    ),
  }),
);

/** From 0 for the most cautious answers to 1 for the boldest. */
export function boldnessOf(answers: readonly VexoAdvisingAnswer[]): number {
  const scores = answers.map(({ questionId, optionId }) => {
    const options = questions.find(({ id }) => id === questionId)?.options;
    if (!options) throw refusal(`There is no question ${questionId}`);
    const place = options.findIndex(({ id }) => id === optionId);
    if (place < 0) throw refusal(`Question ${questionId} has no option ${optionId}`);
    // The second of three options scores 1 / 2, the second of four 1 / 3. A question needs at
    // least two options, or this would divide by zero.
    return place / (options.length - 1);
  });
  // Dividing inside the sum makes no answers at all come out as 0, the most cautious.
  return scores.reduce((mean, score) => mean + score / scores.length, 0);
}
