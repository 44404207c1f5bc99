/*
 * Puts a check of the arguments in front of each control, for calls from tests and over HTTP
 * alike. `careful` wraps the controls under their own names; a call is compared with its row in
 * `takes` and either reaches the control unchanged or throws `WrongCall`. The import is of a type
 * alone, so the modules don't load each other in a circle.
 */
import type { Controls } from './controls';

/** The fault of whoever calls a control. */
export class WrongCall extends Error {}

const kinds = {
  text: (value: unknown) => typeof value === 'string',
  flag: (value: unknown) => typeof value === 'boolean',
  record: (value: unknown) => typeof value === 'object' && value !== null && !Array.isArray(value),
  // Converts nothing: the text "5" is refused, as are NaN and Infinity.
  number: (value: unknown) => Number.isFinite(value),
  id: (value: unknown) => Number.isInteger(value) && Number(value) >= 0,
  amount: (value: unknown) => Number.isFinite(value) && Number(value) >= 0,
  direction: (value: unknown) => value === 'buy' || value === 'sell',
};
type Kind = keyof typeof kinds;

/** What each control takes; a question mark stands after what may be left out. */
const takes: { readonly [Name in keyof Controls]: readonly (Kind | `${Kind}?`)[] } = {
  cut: [],
  cutAt: ['id'],
  fallSilent: [],
  failNext: ['id', 'id', 'record?'],
  refuseLogin: ['id?'],
  answerLate: ['amount', 'id?'],
  delayFigures: ['amount'],
  holdAnswers: [],
  releaseAnswers: [],
  holdReviews: [],
  releaseReviews: [],
  movePrice: ['text', 'amount'],
  advance: ['amount'],
  setMarkup: ['id', 'text', 'number', 'number'],
  setCaptcha: ['flag'],
  setPersonalArea: ['flag'],
  setProtocolVersion: ['id'],
  setVersions: ['record'],
  tokenOf: ['text'],
  endSession: ['text'],
  openDeal: ['id', 'text', 'direction', 'amount'],
  closeDeal: ['id', 'text', 'amount?'],
  enrolments: [],
  reset: [],
};

/** The same controls, which refuse what they can't work with. */
export function careful(controls: Controls): Controls {
  const checked = Object.entries(controls).map(([name, control]) => [
    name,
    (...values: unknown[]) => {
      check(name, takes[name as keyof Controls], values);
      return (control as (...values: unknown[]) => unknown)(...values);
    },
  ]);
  return Object.fromEntries(checked) as Controls;
}

function check(name: string, wanted: readonly string[], values: readonly unknown[]): void {
  const fits = wanted.every((kind, i) => {
    const isOptional = kind.endsWith('?');
    // Only undefined counts as left out. `answerLate` takes [5], but not [5, null], since null is
    // no id.
    return (isOptional && values[i] === undefined) || kinds[kind.replace('?', '') as Kind](values[i]);
  });
  // The length is checked separately because surplus values have no kind to fail: `cut` with [1]
  // fits its empty row and is refused here.
  if (fits && values.length <= wanted.length) return;
  throw new WrongCall(`${name} takes [${wanted.join(', ')}], not ${JSON.stringify(values)}`);
}
