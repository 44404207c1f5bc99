import type { ChartEnvironment } from '../environment';
import type { PropertiesStore } from './properties-store';

/** A chart's settings, and the environment whose host may want to keep what changes in them. */
export interface SettingsOwner {
  readonly environment: ChartEnvironment;
  readonly settings: PropertiesStore;
}

/** For the host: a dotted key of the settings and its value as JSON, null when it is gone. */
export function storeProperty(environment: ChartEnvironment, key: string, text: string | null): void {
  environment.getPropertyStorage()?.set(key, text);
}

export function storeNumber(
  { environment, settings }: SettingsOwner,
  path: string,
  key: string,
  value: number,
): void {
  settings.setNumber(path, key, value);
  storeProperty(environment, `${path}.${key}`, String(value));
}

export function storeList(
  { environment, settings }: SettingsOwner,
  path: string,
  key: string,
  texts: readonly string[],
): void {
  settings.setStringList(path, key, texts);
  storeProperty(environment, `${path}.${key}`, JSON.stringify(texts));
}
