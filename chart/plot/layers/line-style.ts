import { dashForIndex } from '../../ground/draw/dash';
import type { PropertiesStore } from '../../model/settings/properties-store';

export interface LineStyle {
  readonly color: string;
  /** Device pixels, whatever the ratio. */
  readonly width: number;
  readonly dash: number[];
}

/** Answers with the style that the settings hold at that moment. */
export function lineStyleAt(settings: PropertiesStore, path: string, colorKey = 'i1'): () => LineStyle {
  const [color, width, dash] = [`${path}.${colorKey}`, `${path}.j1`, `${path}.k1`];
  return () => ({
    color: settings.getSettingColor(color),
    width: settings.getSettingInt(width),
    dash: dashForIndex(settings.getSettingInt(dash)),
  });
}
