import type { TimeText } from '../../ground/format/time-text';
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

/** One of the two numbers that tell where an anchor is. */
export interface Coordinate {
  /** Under which it is stored. */
  readonly key: 'f3' | 'g3';
  get(): number;
  /** Answers with what is stored for it then. Other coordinates of the drawing may follow. */
  set(value: number): number;
}

/** On the screen, or on the chart. */
export type EditedAnchor =
  | { readonly x: Coordinate; readonly y: Coordinate }
  | {
      readonly time: Coordinate;
      /** It comes with the tools, which write times anyway; no other dialog has any. */
      readonly timeText: TimeText;
      readonly price: Coordinate;
      /** When the bar before or after the one at this time opens. Both are seconds. */
      readonly neighbour: (time: number, direction: 1 | -1) => number;
      readonly digits: number;
      readonly mayBeNegative: boolean;
    };

export interface DrawingSubject {
  readonly kind: 'drawing';
  readonly paneKey: string;
  readonly id: string;
  readonly listener: PreferenceListener;
  readonly anchors: readonly EditedAnchor[];
}

/** What a dialog of settings is about. */
export type PreferenceSubject =
  | { readonly kind: 'chart'; readonly tab: number }
  | { readonly kind: 'instrument'; readonly symbol: string }
  | { readonly kind: 'indicator'; readonly id: string }
  | DrawingSubject;
