import type { OrderObject } from './trading-objects';

/** As many of eight fraction digits as it takes: "0.1", "1250". */
export function shortNumber(value: number): string {
  return value.toFixed(8).replace(/\.?0+$/, '');
}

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
