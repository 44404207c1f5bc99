import { findDigits } from '@core/codec/decimals';

/** How many decimals the prices of an instrument have: those of its tick size. */
export function tickSizeDigits(tickSize: number | null | undefined): number {
  // a small number is written with an exponent: 2.5e-7
  const [digits = '', exponent = 0] = String(tickSize ?? 1).split('e');
  return Math.max(0, findDigits(digits) - Number(exponent));
}
