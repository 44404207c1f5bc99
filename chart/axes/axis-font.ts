/*
 * Picks the axis font size anew on each call, from the current DrawUtils.
 */
import { DrawUtils } from '../draw/constants';
import type { FinanceChart } from '../view/finance-chart';

export function axisFontSize({ isMobileMode }: FinanceChart): number {
  return isMobileMode ? DrawUtils.FONT_SIZE_COMPACT : DrawUtils.FONT_SIZE;
}
