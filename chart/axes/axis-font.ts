import { DrawUtils } from '../draw/constants';
import type { PropertiesStore } from '../settings/properties-store';

/** Set by a host that shows the chart on a phone. */
export function isMobileMode(settings: PropertiesStore): boolean {
  return settings.getSettingBoolean('hp.mm');
}

export function axisFontSize(settings: PropertiesStore): number {
  return isMobileMode(settings) ? DrawUtils.FONT_SIZE_COMPACT : DrawUtils.FONT_SIZE;
}
