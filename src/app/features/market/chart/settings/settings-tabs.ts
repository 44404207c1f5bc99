import { FormControl, FormGroup } from '@angular/forms';
import type { IndicatorSettings, SettingGroup, SettingItem, SettingValue } from '@chart-api';
import { type ControlType, controlTypes } from './options';

/** One setting on the screen. */
export interface SettingsControl {
  /** Names the form control and, by a translation, the row. */
  readonly key: string;
  /** The setting's key in its group. */
  readonly controlKey: string;
  readonly type: ControlType;
  readonly item: SettingItem;
}

/** One group of settings. */
export interface SettingsTab {
  readonly name: string;
  /** Names the tab by a translation. */
  readonly translateKey: string;
  readonly formGroup: FormGroup<Record<string, FormControl<SettingValue>>>;
  readonly controls: readonly SettingsControl[];
}

/** The groups of an indicator's settings in their order. `unknown` hears of kinds that can't be edited. */
export function settingsTabs(settings: IndicatorSettings, unknown: (type: number) => void): SettingsTab[] {
  return settings.h.map((name) => {
    const group = settings[name] as SettingGroup;
    const formGroup: SettingsTab['formGroup'] = new FormGroup({});
    const controls = group.q.flatMap((controlKey): SettingsControl[] => {
      const item = group[controlKey] as SettingItem;
      const type = controlTypes[item.w];
      if (!type) {
        unknown(item.w);
        return [];
      }
      const key = formGroup.contains(item.x) ? `${item.x}_${controlKey}` : item.x;
      formGroup.addControl(key, new FormControl(item.y));
      return [{ key, controlKey, type, item }];
    });
    return { name, translateKey: group.p, formGroup, controls };
  });
}
