/*
 * Gives the text on both axes its size, compact in mobile mode.
 */
import { DrawUtils } from '../../ground/draw/constants';

export function axisFontSize(isMobileMode: boolean): number {
  return isMobileMode ? DrawUtils.FONT_SIZE_COMPACT : DrawUtils.FONT_SIZE;
}
