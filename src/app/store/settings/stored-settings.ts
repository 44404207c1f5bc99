/*
 * Describes which actions change which stored value, and how the same value is laid into the one
 * document of the database. A StoredSetting carries its key, the action types to listen for, a
 * pure change and the mapping into the document; whoever uses it reads the stored value, folds the
 * actions over it and writes the result to both places. Chart entries and indicators need more
 * care, as they are merged with what the document already holds instead of replacing it.
 */
import type { IndicatorSettings } from '@chart-api';
import { type Action, type ActionCreator, createReducer, on, type ReducerTypes } from '@ngrx/store';
import type { AppEnvironment } from '@environments/app-environment';
import { updateActiveInstrument, updateCurrentLocale } from '@core/state/actions';
import type { InstrumentFeed } from '@core/state/state';
import { StorageKeys } from '@core/storage/storage-keys';
import {
  changeChartTimeframe,
  changeChartType,
  changeChartZoom,
  clearStoredIndicatorLists,
  initChartSettings,
} from '../charts/actions';
import { type ChartSettings, DEFAULT, defaultChartSettings, type IndicatorMap } from '../charts/model';
import { changeVolumeForInstrument, forgetVolumes, type SavedVolumes } from '../orders/actions';
import { selectWatchlistId } from '../watchlists/actions';
import { initAppVersion, initStorageVersion } from './actions';
import * as WellFormed from './well-formed';

/**
 * Keyed by symbol, with DEFAULT for what applies to all instruments. An entry may be partial and
 * holds just what has been set.
 */
export type ChartEntries = Readonly<Record<string, Partial<ChartSettings>>>;

/** What a start begins with where nothing has been stored. */
export const startingInstrument: InstrumentFeed = { symbol: 'TSLA.nq', feedId: -1 };
export const startingChartEntries: ChartEntries = { [DEFAULT]: defaultChartSettings };

/** All settings once more, in one record of the local database. Only the indicators are read from it. */
export interface ConfigDocument {
  common: { activeSymbol: InstrumentFeed };
  /**
   * A Map here, while the same entries are a plain record under their own key.
   */
  chart: ReadonlyMap<string, Partial<ChartSettings>>;
  chartIndicators: readonly { key: string; settings: IndicatorSettings }[];
  /**
   * Null until volumes have been written; forgotten volumes are an empty record instead.
   */
  trading: { volumes: SavedVolumes | null };
  watchlist: { wlId: string | null };
  currentLocale?: string;
  appVersion?: string;
  appStorageVersion?: string;
}

/**
 * Taken where the database has no document yet, and its chart also where a document holds
 * something other than a Map.
 */
export const defaultConfigDocument: ConfigDocument = {
  common: { activeSymbol: startingInstrument },
  chart: new Map(Object.entries(startingChartEntries)),
  chartIndicators: [],
  trading: { volumes: null },
  watchlist: { wlId: null },
};

/** The chart's entries are laid over those that the document has. */
export function changedDocument(document: ConfigDocument, change: Partial<ConfigDocument>): ConfigDocument {
  // Spreading something that is not iterable would throw, so such a chart is replaced by the
  // default entries.
  const { chart } = document.chart instanceof Map ? document : defaultConfigDocument;
  // Other parts of a change replace theirs whole. For the chart, a symbol that the change lacks
  // stays, and one that it has is replaced as a whole entry.
  return { ...document, ...change, chart: new Map([...chart, ...(change.chart ?? [])]) };
}

/**
 * What has changed in this window, laid over what is stored: another one may have added indicators of its own. Where it
 * has taken the key of a new one, that is stored under another key, which `moved` remembers.
 */
export function changedIndicators(
  stored: unknown,
  before: IndicatorMap,
  now: IndicatorMap,
  moved: Map<string, string>,
): ConfigDocument['chartIndicators'] {
  // A Map keeps the stored order, and a changed indicator keeps its place in it.
  const kept = new Map(WellFormed.indicators(stored).map(({ key, settings }) => [key, settings]));
  // Removals come first, so that a key they free can be used by an indicator added in the same
  // step.
  for (const key of before.keys()) {
    if (now.has(key)) continue;
    // The indicator may be stored under another key than this window knows it by; without the
    // lookup, that of another window would be deleted.
    kept.delete(moved.get(key) ?? key);
    moved.delete(key);
  }
  for (const [key, settings] of now) {
    // Compared by reference: an untouched indicator is skipped, so a change that another window
    // made to it survives.
    if (settings === before.get(key)) continue;
    // If another window has stored rsi0 and this one adds its own rsi0, it goes to rsi1 and moved
    // holds rsi0 → rsi1. Later changes and the removal of rsi0 then reach rsi1, which is why the
    // same moved has to be passed each time.
    if (!before.has(key) && kept.has(key)) moved.set(key, freeKey(settings.w1, kept));
    kept.set(moved.get(key) ?? key, settings);
  }
  return [...kept].map(([key, settings]) => ({ key, settings }));
}

/** As the chart names its indicators. */
function freeKey(id: string, taken: IndicatorMap): string {
  // Takes the first gap: with sma0 and sma2 taken, the result is sma1.
  let count = 0;
  while (taken.has(`${id}${count}`)) count++;
  return `${id}${count}`;
}

/** One stored value, the actions that change it, and its place in the document. */
export interface StoredSetting {
  readonly key: StorageKeys;
  readonly types: readonly string[];
  /**
   * Gets null where nothing is stored, and whatever shape is there otherwise.
   */
  readonly change: (stored: unknown, action: Action) => unknown;
  readonly inDocument: (value: unknown) => Partial<ConfigDocument>;
}

function setting<Value>(
  key: StorageKeys,
  inDocument: (value: Value) => Partial<ConfigDocument>,
  ...changes: ReducerTypes<Value | null, readonly ActionCreator[]>[]
): StoredSetting {
  // Serves as a pure function and holds no state; the stored value is passed in each time.
  const reducer = createReducer<Value | null>(null, ...changes);
  return {
    key,
    types: changes.flatMap(({ types }) => types),
    // The cast checks nothing, so a handler that builds on the old value has to cope with a
    // malformed one.
    change: (stored, action) => reducer(stored as Value | null, action),
    inDocument: (value) => inDocument(value as Value),
  };
}

/**
 * Spreading null or undefined adds nothing, so the first change creates the entry: null with
 * EURUSD and zoom 30 gives { EURUSD: { zoom: 30 } }. Other fields of the entry stay.
 */
const withEntry = (
  entries: ChartEntries | null,
  symbol: string,
  change: Partial<ChartSettings>,
): ChartEntries => ({ ...entries, [symbol]: { ...entries?.[symbol], ...change } });

/**
 * One entry for each key. Most handlers replace the value outright, while those for the chart and
 * for a changed volume build on the stored one, so that other symbols are kept.
 */
export const storedSettings = ({ appVersion, appStorageVersion }: AppEnvironment): StoredSetting[] => [
  setting<string>(
    StorageKeys.APP_VERSION,
    (version) => ({ appVersion: version }),
    on(initAppVersion, () => appVersion),
  ),
  setting<string>(
    StorageKeys.APP_STORAGE_VERSION,
    (version) => ({ appStorageVersion: version }),
    on(initStorageVersion, () => appStorageVersion),
  ),
  setting<ChartEntries>(
    StorageKeys.APP_CHART_SETTINGS,
    (entries) => ({ chart: new Map(Object.entries(entries)) }),
    on(initChartSettings, (entries, { settings }) => ({
      ...WellFormed.chartEntries(entries),
      ...Object.fromEntries(settings),
    })),
    on(changeChartTimeframe, (entries, { symbol, minutes }) =>
      withEntry(entries, symbol, { timeframeMinutes: minutes }),
    ),
    on(changeChartType, (entries, { symbol, chartType }) => withEntry(entries, symbol, { chartType })),
    on(changeChartZoom, (entries, { symbol, zoomValue }) => withEntry(entries, symbol, { zoom: zoomValue })),
    on(clearStoredIndicatorLists, (entries) =>
      Object.fromEntries(
        Object.entries(entries ?? {}).map(([symbol, entry]) => [
          symbol,
          entry.indicators ? { ...entry, indicators: [] } : entry,
        ]),
      ),
    ),
  ),
  setting<SavedVolumes>(
    StorageKeys.APP_VOLUMES,
    (volumes) => ({ trading: { volumes } }),
    on(forgetVolumes, () => ({})),
    on(changeVolumeForInstrument, (volumes, { instrument, volume }) => ({
      ...WellFormed.volumes(volumes),
      [instrument]: volume,
    })),
  ),
  setting<string>(
    StorageKeys.APP_WATCHLIST,
    (wlId) => ({ watchlist: { wlId } }),
    on(selectWatchlistId, (_, { wlId }) => wlId),
  ),
  setting<InstrumentFeed>(
    StorageKeys.APP_INSTRUMENT,
    (activeSymbol) => ({ common: { activeSymbol } }),
    on(updateActiveInstrument, (_, { instrumentFeed }) => instrumentFeed),
  ),
  setting<string>(
    StorageKeys.APP_LOCALE,
    (currentLocale) => ({ currentLocale }),
    on(updateCurrentLocale, (_, { localeId }) => localeId),
  ),
];
