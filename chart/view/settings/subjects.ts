import type { SettingsOwner } from '../../model/settings/store-property';

/** What a dialog of settings may do to its chart. */
export interface PreferencesChart extends SettingsOwner {
  readonly picture: { invalidate(): void };
  readonly preferences: { clearReady(): void };
  scheduleRebuild(): void;
  showLegend(shown: boolean): void;
}

/** A constant comes as its name. */
export type PreferenceValue = string | number | boolean;

/** Hears of each change that is made in a dialog, after it was written into the settings. */
export interface PreferenceListener {
  onPreferenceChanged(path: string, key: string, value: PreferenceValue): void;
}

export interface DrawingSubject {
  readonly kind: 'drawing';
  readonly paneKey: string;
  readonly id: string;
  readonly listener: PreferenceListener;
}

/** What a dialog of settings is about. */
export type PreferenceSubject =
  | { readonly kind: 'chart'; readonly tab: number }
  | { readonly kind: 'instrument'; readonly symbol: string }
  | { readonly kind: 'indicator'; readonly id: string }
  | DrawingSubject;
