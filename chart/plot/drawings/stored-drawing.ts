import { dashForIndex } from '../../ground/draw/dash';
import type { HLOCDataSource } from '../../model/data/price-store';
import { drawingsPath } from '../../model/settings/drawing-nodes';
import { unescapeText } from '../../model/settings/escaped-text';
import { copyOf, isObject, type SettingNode, type SettingObject } from '../../model/settings/node';
import type { PropertiesStore } from '../../model/settings/properties-store';
import { storeProperty, type SettingsOwner } from '../../model/settings/store-property';
import type { LineStyle } from '../layers/line-style';
import type { TAAnchor } from './anchors';

export class FailedToLoadException extends Error {
  constructor() {
    super('Failed to load TA');
  }
}

/** `ahead`: so many bars after the newest one it lay when it was saved; 0 on a chart of another period. */
type StoredPlace = [time: number, price: number, ahead: number];
type ShownBars = Pick<HLOCDataSource, 'period' | 'lastBarIndex'>;

/** The keys of a line's colour, width and dash. */
export type LineKeys = readonly [color: string, width: string, dash: string];

/**
 * The node of a drawing in the settings: a copy of its tool's template, and its anchors under `e3`. A key of a
 * setting in a group has the group's in front: "n4.i1".
 */
export class StoredDrawing {
  private readonly settings: PropertiesStore;
  private readonly panePath: string;
  private readonly path: string;
  /** Settings are read in every frame. */
  private readonly paths = new Map<string, string>();

  constructor(
    private readonly owner: SettingsOwner,
    paneKey: string,
    readonly id: string,
  ) {
    this.settings = owner.settings;
    this.panePath = drawingsPath(this.settings, paneKey);
    this.path = `${this.panePath}.${id}`;
  }

  /** Its id is the tool's code and the count of the pane's drawings, or the next number that is free. */
  static create(owner: SettingsOwner, paneKey: string, code: string): StoredDrawing {
    const { settings } = owner;
    const panePath = drawingsPath(settings, paneKey);
    const ids = Object.keys(settings.getObject(panePath) ?? {});
    let number = ids.length;
    while (ids.includes(code + number)) number++;
    settings.copySubtree(settings, `k2.${code}`, panePath, code + number);
    return new StoredDrawing(owner, paneKey, code + number);
  }

  has(key: string): boolean {
    return this.settings.getObject(this.pathOf(key)) !== null;
  }

  flag(key: string, missing = false): boolean {
    return this.settings.getSettingBoolean(this.pathOf(key), missing);
  }

  color(key: string): string {
    return this.settings.getSettingColor(this.pathOf(key));
  }

  number(key: string): number | null {
    return this.settings.getSettingDouble(this.pathOf(key));
  }

  text(key: string): string {
    return unescapeText(this.settings.getSettingString(this.pathOf(key)) ?? '');
  }

  /** What the table has under the name that the setting holds; fails for any other name. */
  choice<T>(key: string, table: Readonly<Record<string, T>>): T {
    const name = this.text(key);
    if (!Object.hasOwn(table, name)) throw new FailedToLoadException();
    return table[name];
  }

  /** Fails when width or dash is no number. */
  line([color, width, dash]: LineKeys): LineStyle {
    return {
      color: this.color(color),
      width: this.settings.getSettingInt(this.pathOf(width)),
      dash: dashForIndex(this.settings.getSettingInt(this.pathOf(dash))),
    };
  }

  setText(key: string, text: string): void {
    this.settings.setString(this.pathOf(key), 'y', text);
  }

  /** Where the first so many anchors are; fails when there are fewer, or one is damaged. */
  anchorPlaces(count: number, { period }: ShownBars): StoredPlace[] {
    const records = this.settings.getArray(this.pathOf('e3')) ?? [];
    if (records.length < count) throw new FailedToLoadException();
    return records.map((record) => readPlace(record, Math.abs(period))).slice(0, count);
  }

  putAnchors(anchors: readonly TAAnchor[], { period, lastBarIndex }: ShownBars): void {
    if (!this.settings.getObject(this.path)) return;
    const leftmost = Math.min(...anchors.map((anchor) => anchor.getBar()));
    // `m7` is stored for others: nothing here reads it
    const records = anchors.map((anchor) => ({
      f3: anchor.getStoredTime(),
      m7: anchor.getBar() - leftmost,
      n7: Math.abs(period),
      g3: anchor.getStoredPrice(),
      ...(anchor.getBar() > lastBarIndex && { l7: anchor.getBar() - lastBarIndex }),
    }));
    this.settings.putChild(this.path, 'e3', records);
  }

  /** Hands the node to the host, unless it is gone. */
  publish(): void {
    const node = this.settings.getObject(this.path);
    if (node) storeProperty(this.owner.environment, this.path, JSON.stringify(node));
  }

  /** Every new drawing of the tool begins with the settings of this one. */
  saveToolTemplate(code: string): void {
    const node = this.settings.getObject(this.path);
    if (!node) return;
    const { e3: _anchors, ...template }: SettingObject = copyOf(node);
    this.settings.putChild('k2', code, template);
    this.settings.clearCachedUnder(`k2.${code}`);
    storeProperty(this.owner.environment, `k2.${code}`, JSON.stringify(template));
  }

  remove(tellsHost: boolean): void {
    const paths = [this.path, ...this.settings.collectSettingPaths(this.path)];
    this.settings.removeKey(this.panePath, this.id);
    this.settings.clearCachedUnder(this.panePath);
    if (tellsHost) for (const path of paths) storeProperty(this.owner.environment, path, null);
  }

  private pathOf(key: string): string {
    let path = this.paths.get(key);
    if (!path) this.paths.set(key, (path = `${this.path}.${key}`));
    return path;
  }
}

function readPlace(record: SettingNode, period: number): StoredPlace {
  const { f3, g3, l7, n7 }: SettingObject = isObject(record) ? record : {};
  if (typeof f3 !== 'number' || typeof g3 !== 'number') throw new FailedToLoadException();
  return [Math.trunc(f3), g3, typeof l7 === 'number' && n7 === period ? l7 : 0];
}
