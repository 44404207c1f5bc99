import { shortNumber } from '../../ground/format/numbers';
import type { OrderObject } from '../../model/trading/trading-objects';

/** Thousands stand apart: "1 250.5". */
export function volumeText(volume: number): string {
  const [whole = '', ...fraction] = shortNumber(volume).split('.');
  return [whole.replace(/\B(?=(\d{3})+$)/g, ' '), ...fraction].join('.');
}

/** The sign of a loss stands apart, so as not to be missed. */
export function profitText(profit: number): string {
  return Number.isNaN(profit) ? '--' : shortNumber(profit).replace('-', '- ');
}

export function orderKind({ orderType }: OrderObject): string {
  return orderType === 2 ? 'LIMIT' : 'STOP';
}
