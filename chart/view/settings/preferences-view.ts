/*
 * Turns each group of settings into a tab: the keys a group lists become rows of a table, with a
 * control wherever one can be made from the record. A change runs the other way, from the control
 * into the record, then to the listeners, to the storage hook, and last to the controls that
 * depend on it. Subclasses decide which groups get a tab and what a change does to the chart.
 */
import { Control } from '../../model/settings/defaults/items';
import type { SettingObject } from '../../model/settings/node';
import { symbolOfKey } from '../../model/settings/symbol-key';
import { createControl, numberOf, textOf, type Changed, type Setting } from './controls';
import { DependencyHandler } from './dependencies';
import { labelOf } from './labels';
import type { PreferenceDialog } from './preference-dialog';
import { PreferenceTable, type GridItem } from './preference-table';
import type { PreferenceListener, PreferencesChart, PreferenceValue } from './subjects';

/** Makes the tabs of a dialog from groups of the settings, and carries each change from its control to the chart. */
export abstract class PreferencesView implements PreferenceListener {
  private listeners: PreferenceListener[] = [this];
  private readonly dependencies = new DependencyHandler();

  constructor(
    protected readonly chart: PreferencesChart,
    protected readonly dialog: PreferenceDialog,
  ) {}

  abstract build(): void;

  /** The view hears of a change before its other listeners. */
  abstract onPreferenceChanged(path: string, key: string, value: PreferenceValue): void;

  addListener(listener: PreferenceListener): void {
    this.listeners.push(listener);
  }

  /**
   * Drops the view itself as well: a control that reports after this still writes its record and
   * reaches onValueStored, but no onPreferenceChanged runs any more.
   */
  forgetListeners(): void {
    this.listeners = [];
  }

  notify(path: string, key: string, value: PreferenceValue): void {
    for (const listener of this.listeners) listener.onPreferenceChanged(path, key, value);
  }

  /**
   * Runs after the listeners, and only for a change that has something to store.
   */
  protected onValueStored(_path: string, _stored: string | number): void {}

  /** A section for each group that the record at the path lists. */
  protected addSections(path: string, keyOf = (group: string) => group): void {
    // With the path g and a listed group k, the section is read from g.k and its item s4 from
    // g.k.s4.
    for (const group of this.chart.settings.getStringList(`${path}.h`)) {
      this.addSection(keyOf(group), `${path}.${group}`);
    }
  }

  protected addSection(sectionKey: string, path: string): void {
    const { settings } = this.chart;
    const group = settings.getObject(path);
    if (!group) return;
    // A key without a record is dropped, whereas a record that gets no control keeps its row with
    // the label alone.
    const items = settings.getStringList(`${path}.q`).flatMap((key) => {
      const record = settings.getObject(`${path}.${key}`);
      if (!record) return [];
      const setting = { record, path: `${path}.${key}`, watchedKey: `${sectionKey}.${key}` };
      const control = createControl(setting, this.changeOf(setting, key), this.dialog);
      if (control) this.dependencies.register(control, setting);
      return [{ ...setting, control }];
    });

    const table = new PreferenceTable();
    table.layoutGroup(items.map(({ record, control }) => gridItem(record, control?.widget)));
    const name = textOf(group, 'p') ?? sectionKey;
    const symbol = textOf(group, 'j7');
    this.dialog.addTab(table, name).setText(symbol === null ? labelOf(name) : symbolOfKey(symbol));
    // Told only after the whole group is registered, so the order of its keys does not decide
    // which controls hear the first values.
    for (const { watchedKey, control } of items)
      if (control) this.dependencies.notify(watchedKey, control.value);
  }

  private changeOf({ path, watchedKey }: Setting, key: string): Changed {
    const { settings } = this.chart;
    // A null for stored means that the record stays as it is; listeners and dependent controls
    // still hear what was told.
    return (stored, told) => {
      // the host may have replaced the record, or removed it
      const record = settings.getObject(path);
      if (!record) return;
      if (stored !== null) {
        // The record is written directly and not through the store, so whatever the store has
        // cached for this path must go.
        settings.clearCached(path);
        record['y'] = stored;
      }
      this.notify(path, key, told);
      if (stored !== null) this.onValueStored(path, stored);
      this.dependencies.notify(watchedKey, told);
    };
  }
}

function gridItem(record: SettingObject, widget?: { element: HTMLElement; input: HTMLElement }): GridItem {
  const name = textOf(record, 'x');
  const label = name === null ? null : labelOf(name);
  if (label) widget?.input.setAttribute('aria-label', label);
  return {
    label,
    // the style class is spelt so
    labelClasses: record['w'] === Control.Memo ? 't3-chaSteeingsTextLabel' : '',
    control: widget?.element ?? null,
    columns: numberOf(record, 'c4') ?? 1,
    rows: numberOf(record, 'd4') ?? 1,
  };
}
