import { chartSetting } from './chart-setting';
import { isObject, type SettingObject } from './node';
import type { PropertiesStore } from './properties-store';
import { symbolKey } from './symbol-key';

/** Where the drawings of a pane are stored, each under its id. */
export function drawingsPath(settings: PropertiesStore, paneKey: string): string {
  return `k2.${symbolKey(settings.getString(chartSetting.symbol) ?? '')}.${paneKey}`;
}

/** In the order in which they were made. */
export function storedDrawings(settings: PropertiesStore, paneKey: string): [id: string, SettingObject][] {
  const nodes = Object.entries(settings.getObject(drawingsPath(settings, paneKey)) ?? {});
  return nodes.filter((entry): entry is [string, SettingObject] => isObject(entry[1]));
}
