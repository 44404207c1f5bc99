import type { AddedIndicator, IndicatorCategory } from '../../api';
import { EngineException } from '../../ground/errors/exceptions';
import type { MapPropertyStorage } from '../../model/environment';
import type { SettingObject } from '../../model/settings/node';
import type { PropertiesStore } from '../../model/settings/properties-store';
import type { ShownIndicator } from '../../view/finance-chart';
import type { ChartView } from './view';

/** Keys of the indicators over the prices, and of those in panes of their own. */
const lists = ['u1', 'v1'] as const;
type List = (typeof lists)[number];

/**
 * The indicators of one view, as records of its settings: "s1.sma" is the template of an indicator, "s1.sma0" the
 * first one on the chart. They show with the next rebuild.
 */
export class ChartIndicators {
  constructor(
    private readonly view: ChartView,
    private readonly settings: PropertiesStore,
    private readonly defaults: PropertiesStore,
    private readonly storage: MapPropertyStorage,
  ) {}

  /** Null when there is no such indicator. */
  add(id: string): AddedIndicator | null {
    if (!this.defaults.getObject(`s1.${id}`)) return null;
    let count = 0;
    while (this.settings.getObject(`s1.${id}${count}`)) count++;
    const key = `${id}${count}`;
    const settings = this.copyTemplate(id, key);
    const list = this.listOf(id);
    this.setList(list, [...this.settings.getStringList(`s1.${list}`), key]);
    return { settings, key: `s1.${key}` } as unknown as AddedIndicator;
  }

  remove(key: string): void {
    this.record(key);
    const list = this.listOf(key);
    const keys = this.settings.getStringList(`s1.${list}`);
    const index = keys.indexOf(key);
    this.setList(
      list,
      keys.filter((_, at) => at !== index),
    );
    this.forget(list, key);
  }

  removeAll(): void {
    for (const list of lists) {
      const keys = this.settings.getStringList(`s1.${list}`);
      this.setList(list, []);
      for (const key of keys) this.forget(list, key);
    }
  }

  /** The record itself: what its receiver changes in it is changed on the chart. */
  record(key: string): SettingObject {
    const record = this.settings.getObject(`s1.${key}`);
    if (!record) throw new EngineException(`Cannot find the indicator code: ${key}`);
    return record;
  }

  reset(key: string): SettingObject {
    const record = this.copyTemplate(indicatorId(key), key);
    this.settings.clearCachedUnder(`s1.${key}`);
    return record;
  }

  /** By category, both in the order in which the settings list the indicators. */
  categories(): IndicatorCategory[] {
    const categories = new Map<string, string[]>();
    for (const id of this.settings.getStringList('s1.q')) {
      const { z1, w1 } = this.record(id);
      const name = String(z1);
      categories.set(name, [...(categories.get(name) ?? []), String(w1)]);
    }
    return Array.from(categories, ([name, indicators]) => ({ name, indicators }));
  }

  shown(): IndicatorHandle[] {
    const { mainIndicators, paneIndicators } = this.view;
    return [
      ...mainIndicators.map((shown) => this.handle(shown, 'u1')),
      ...paneIndicators.map((shown) => this.handle(shown, 'v1')),
    ];
  }

  private handle({ key, title }: ShownIndicator, list: List): IndicatorHandle {
    return {
      getName: () => title,
      isMainChart: () => list === 'u1',
      remove: () => {
        const keys = this.settings.getStringList(`s1.${list}`);
        this.settings.setStringList(
          's1',
          list,
          keys.filter((other) => other !== key),
        );
        if (list === 'v1') this.settings.removeKey('s1', key);
        this.view.closePreferences();
        this.view.requestRebuild();
      },
    };
  }

  private copyTemplate(id: string, key: string): SettingObject {
    this.settings.copySubtree(this.defaults, `s1.${id}`, 's1', key);
    const record = this.record(key);
    this.storage.set(`s1.${key}`, JSON.stringify(record));
    return record;
  }

  private listOf(key: string): List {
    return Number(this.record(key)['y1']) === 1 ? 'u1' : 'v1';
  }

  private setList(list: List, keys: readonly string[]): void {
    this.settings.setStringList('s1', list, keys);
    this.storage.set(`s1.${list}`, JSON.stringify(keys));
  }

  /**
   * The record of an indicator over the prices stays, so its name is not given to the next one. The name of a pane is,
   * and with it the drawings that were made there.
   */
  private forget(list: List, key: string): void {
    const path = `s1.${key}`;
    this.storage.set(path, null);
    if (list === 'u1') return;
    for (const setting of this.settings.collectSettingPaths(path)) this.storage.set(setting, null);
    this.settings.removeKey('s1', key);
    this.settings.clearCachedUnder(path);
  }
}

export interface IndicatorHandle {
  getName(): string | null;
  isMainChart(): boolean;
  remove(): void;
}

/** "sma12" is an "sma". */
export function indicatorId(key: string): string {
  return key.replace(/\d+$/, '');
}
