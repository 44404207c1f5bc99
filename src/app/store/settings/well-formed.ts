/*
 * Sifts stored values of unknown shape into the types of the settings, dropping what does not fit
 * instead of throwing. The guards at the top judge single values, and `entriesOf` and `itemsOf`
 * turn a value of the wrong shape into an empty list, so that the exported functions need no
 * checks of their own. With nothing usable, the single values and the volumes come out as null,
 * the lists and chart entries as empty.
 */
import type { InstrumentFeed } from '@core/state/state';
import { type ChartSettings, defaultChartSettings } from '../charts/model';
import type { HubItem } from '../hub/model';
import type { SavedVolumes } from '../orders/actions';
import type { ChartEntries, ConfigDocument } from './stored-settings';

// Anything may lie in a storage. Each of these keeps what is well-formed of a stored value; null stands for nothing.

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null && !Array.isArray(value);
const isText = (value: unknown): value is string => typeof value === 'string' && value !== '';
/**
 * NaN fails too, since it is not greater than 0.
 */
const isPositive = (value: unknown): value is number => typeof value === 'number' && value > 0;
const entriesOf = (value: unknown) => (isRecord(value) ? Object.entries(value) : []);
const itemsOf = (value: unknown): unknown[] => (Array.isArray(value) ? value : []);

export const text = (stored: unknown): string | null => (isText(stored) ? stored : null);

export function instrumentFeed(stored: unknown): InstrumentFeed | null {
  const { symbol, feedId } = isRecord(stored) ? stored : {};
  // Without a symbol there is no feed at all; a missing or non-numeric `feedId` alone becomes -1.
  return isText(symbol) ? { symbol, feedId: typeof feedId === 'number' ? feedId : -1 } : null;
}

export function volumes(stored: unknown): SavedVolumes | null {
  // Bad entries go one by one: { A: 0.5, B: 0, C: '1' } keeps only A.
  const kept = entriesOf(stored).filter((entry): entry is [string, number] => isPositive(entry[1]));
  return kept.length ? Object.fromEntries(kept) : null;
}

export const hubItems = (stored: unknown): HubItem[] =>
  itemsOf(stored).filter((item): item is HubItem => isRecord(item) && isText(item['itemType']));

/**
 * A symbol stays even when its entry is unusable, with {} for its settings.
 */
export const chartEntries = (stored: unknown): ChartEntries =>
  Object.fromEntries(entriesOf(stored).map(([symbol, entry]) => [symbol, chartEntry(entry)]));

const chartEntry = (stored: unknown): Partial<ChartSettings> =>
  Object.fromEntries(entriesOf(stored).filter(([name, value]) => isChartSetting(name, value)));

function isChartSetting(name: string, value: unknown): boolean {
  switch (name) {
    case 'timeframeMinutes':
      return isPositive(value) && Number.isInteger(value);
    case 'zoom':
      return isPositive(value);
    case 'indicators':
      // One bad element refuses the whole list; an empty list passes.
      return Array.isArray(value) && value.every(isText);
    default:
      // A name that the defaults lack gives 'undefined' here, which no stored number, text or
      // object matches.
      return typeof value === typeof defaultChartSettings[name as keyof ChartSettings];
  }
}

type StoredIndicator = ConfigDocument['chartIndicators'][number];

export const indicators = (stored: unknown): StoredIndicator[] =>
  itemsOf(stored).filter((entry): entry is StoredIndicator => {
    const { key, settings } = isRecord(entry) ? entry : {};
    return isText(key) && isRecord(settings) && isText(settings['w1']);
  });
