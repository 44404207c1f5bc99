/*
 * Decides for each subject of a settings dialog which groups become tabs and what the chart does
 * when an item changes. The views of the chart and of an additional instrument send the host one
 * value at a time, the view of an indicator sends its whole record, and that of a drawing passes
 * the change to the drawing's listener. Each build adds its tabs first and selects one at the end.
 */
import { chartSetting } from '../../model/settings/chart-setting';
import { storeProperty } from '../../model/settings/store-property';
import { addAnchorTab } from './anchor-tab';
import type { PreferenceDialog } from './preference-dialog';
import { PreferencesView } from './preferences-view';
import type { DrawingSubject, PreferencesChart, PreferenceValue } from './subjects';

/** A view whose host keeps each value by itself. */
abstract class StoredByValue extends PreferencesView {
  /**
   * Sends only the y of the one record: a 0 stored for g.k.s4 goes out under g.k.s4.y as the text
   * 0.
   */
  protected override onValueStored(path: string, stored: string | number): void {
    storeProperty(this.chart.environment, `${path}.y`, JSON.stringify(stored));
  }
}

/** The items that decide which layers there are. */
const REBUILDING = ['p1', 's4', 'l6', 'so', 'sd', 's9', 's8', 'd4'];
/** While its partner is off, a switch is left to the terminal around the chart. */
const PARTNERS = new Map([
  ['d4', chartSetting.showsVolume],
  ['s4', chartSetting.showsDealPrices],
  ['s8', chartSetting.showsAskPrices],
  ['s9', chartSetting.showsBidPrices],
]);

export class ChartProperties extends StoredByValue {
  constructor(
    chart: PreferencesChart,
    dialog: PreferenceDialog,
    private readonly tab: number,
  ) {
    super(chart, dialog);
  }

  build(): void {
    this.addSections('g');
    this.dialog.tabs.selectTabAt(this.tab);
  }

  onPreferenceChanged(_path: string, key: string, value: PreferenceValue): void {
    const { chart } = this;
    const partner = PARTNERS.get(key);
    // Asked before REBUILDING, because the keys of PARTNERS are in that list too. With s4 changed
    // and its partner on, the chart rebuilds itself; with the partner off, no rebuild is scheduled
    // here.
    if (partner && !chart.settings.getSettingBoolean(partner)) {
      chart.preferences.clearReady();
      chart.environment.onLayoutSwitchChanged(false);
    } else if (REBUILDING.includes(key)) {
      chart.scheduleRebuild();
    } else {
      if (key === 'h1') chart.showLegend(value === true);
      chart.picture.invalidate();
    }
  }
}

export class AdditionalInstrumentProperties extends StoredByValue {
  constructor(
    chart: PreferencesChart,
    dialog: PreferenceDialog,
    private readonly symbol: string,
  ) {
    super(chart, dialog);
  }

  build(): void {
    const path = `c7.g7.${this.symbol}`;
    // The group h7 lies beside g and not in its list, so it is added separately, and first, to be
    // the tab selected below.
    this.addSection(this.symbol, `${path}.h7`);
    this.addSections(`${path}.g`);
    this.dialog.tabs.selectTabAt(0);
  }

  onPreferenceChanged(_path: string, key: string): void {
    // A new chart type needs new panes; any other item here only changes how the existing ones are
    // drawn.
    if (key === 'd') this.chart.scheduleRebuild();
    else this.chart.picture.invalidate();
  }
}

export class IndicatorsPreferences extends PreferencesView {
  constructor(
    chart: PreferencesChart,
    dialog: PreferenceDialog,
    private readonly id: string,
  ) {
    super(chart, dialog);
  }

  build(): void {
    this.addSections(`s1.${this.id}`);
    this.dialog.tabs.selectTabAt(0);
  }

  onPreferenceChanged(): void {
    const { chart, id } = this;
    const { settings, environment } = chart;
    // a field's last word may come after the indicator was removed
    if (!['s1.u1', 's1.v1'].some((list) => settings.getStringList(list).includes(id))) return;
    // The changed value is already in the settings, since the record is written before the
    // listeners are told. The groups inside the record go along with it.
    storeProperty(environment, `s1.${id}`, JSON.stringify(settings.getObject(`s1.${id}`)));
    chart.scheduleRebuild();
  }
}

export class TAPreferences extends PreferencesView {
  constructor(
    chart: PreferencesChart,
    dialog: PreferenceDialog,
    private readonly drawing: DrawingSubject,
  ) {
    super(chart, dialog);
  }

  build(): void {
    const { settings } = this.chart;
    const path = `k2.${settings.getString(chartSetting.symbol)}.${this.drawing.paneKey}.${this.drawing.id}`;
    const nameAt = (group: string) => settings.getString(`${group}.p`) ?? '';
    // A drawing that lists no groups keeps its items directly in its own record, which then makes
    // the only section. Either way the section key is the group's name and not its key in the
    // path.
    if (settings.getStringList(`${path}.h`).length)
      this.addSections(path, (group) => nameAt(`${path}.${group}`));
    else this.addSection(nameAt(path), path);
    // A coordinate stores its own number when it is set, so only the listeners have to be told,
    // with the number as text.
    addAnchorTab(this.dialog, this.drawing.anchors, (key, stored) =>
      this.notify(`k2.${this.drawing.paneKey}.${this.drawing.id}.e3.${key}`, key, String(stored)),
    );
    this.dialog.tabs.selectTabAt(0);
  }

  /** The drawing saves and redraws itself. */
  onPreferenceChanged(path: string, key: string, value: PreferenceValue): void {
    this.drawing.listener.onPreferenceChanged(path, key, value);
  }
}
