import { additionalInstruments, appearance, state } from './defaults/chart';
import { indicators } from './defaults/indicators';
import { tools } from './defaults/tools';
import type { SettingObject } from './node';

/** The settings that every chart begins with; the build writes them to `data/chart_def_settings.json`. */
export const defaultSettings: SettingObject = {
  a: 28,
  b: state,
  g: appearance,
  s1: indicators,
  k2: tools,
  c7: additionalInstruments,
};
