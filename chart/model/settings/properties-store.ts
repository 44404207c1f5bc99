import { APPLY_TO } from './apply-to';
import { conformToTemplate } from './conform';
import { childOf, copyOf, isObject, putChild, type SettingNode, type SettingObject } from './node';

export const DEFAULT_COLOR = '#000000';

/**
 * Everything that can be set on a chart, as one tree. A path is the keys from the root, joined by dots; a setting
 * is an object whose `y` is the value. Values are converted once and then read from one map, by the path as it
 * stands: whoever reads a setting in every frame keeps its path ready.
 */
export class PropertiesStore {
  private readonly root: SettingObject | null;
  private readonly cache = new Map<string, string | number | boolean>();

  /** A text that holds no JSON object gives a store without settings. */
  constructor(text: string) {
    this.root = parseObject(text);
  }

  getNode(path: string): SettingNode {
    return this.findNode(path, false);
  }

  getObject(path: string): SettingObject | null {
    const node = this.getNode(path);
    return isObject(node) ? node : null;
  }

  getArray(path: string): SettingNode[] | null {
    const node = this.getNode(path);
    return Array.isArray(node) ? node : null;
  }

  /** The node itself as text, not the value of a setting. */
  getString(path: string): string | null {
    const cached = this.cache.get(path);
    if (typeof cached === 'string') return cached;
    const node = this.getNode(path);
    return typeof node === 'string' ? this.remember(path, node) : null;
  }

  getSettingString(path: string): string | null {
    const cached = this.cache.get(path);
    if (typeof cached === 'string') return cached;
    const value = this.read(path, cached);
    return typeof value === 'string' ? this.remember(path, value) : null;
  }

  getSettingColor(path: string): string {
    const cached = this.cache.get(path);
    if (typeof cached === 'string') return cached;
    const value = this.read(path, cached);
    return this.remember(path, typeof value === 'string' ? value : DEFAULT_COLOR);
  }

  /** Fails when there is no number at the path. */
  getSettingInt(path: string): number {
    const cached = this.cache.get(path);
    if (typeof cached === 'number') return cached;
    const value = this.read(path, cached);
    if (typeof value !== 'number') throw new Error(`Setting ${path} is no number`);
    return this.remember(path, Math.max(Math.min(value, 2 ** 31 - 1), -(2 ** 31)) | 0);
  }

  getSettingDouble(path: string): number | null {
    const cached = this.cache.get(path);
    if (typeof cached === 'number') return cached;
    const value = this.read(path, cached);
    return typeof value === 'number' ? this.remember(path, value) : null;
  }

  /** The first answer stays until the cache is cleared, also when it is the `missing` of that call. */
  getSettingBoolean(path: string, missing = false): boolean {
    const cached = this.cache.get(path);
    if (typeof cached === 'boolean') return cached;
    const value = this.read(path, cached) ?? Number(missing);
    if (typeof value !== 'number') throw new Error(`Setting ${path} is no flag`);
    return this.remember(path, value === 1);
  }

  getStringList(path: string): string[] {
    return (this.getArray(path) ?? []).filter((item) => typeof item === 'string');
  }

  /** The name of the price series that the setting chooses. */
  getApplyTo(path: string): string {
    const value = this.read(path);
    if (typeof value === 'string') return value;
    const price = APPLY_TO[this.getSettingInt(path)];
    if (!price) throw new Error(`Setting ${path} names no price`);
    return price.series;
  }

  /** This and the next two do nothing when there is no object at the path. */
  setStringList(path: string, key: string, texts: readonly string[]): void {
    const node = this.getObject(path);
    if (node) putChild(node, key, [...texts]);
  }

  setNumber(path: string, key: string, value: number): void {
    this.setValue(path, key, value);
  }

  setString(path: string, key: string, value: string): void {
    this.setValue(path, key, value);
  }

  /** Makes the setting when it is missing. */
  setSettingBoolean(path: string, value: boolean): void {
    const record = this.findNode(path, true);
    if (!isObject(record)) return;
    record['y'] = value ? 1 : 0;
    this.cache.set(path, value);
  }

  /** Puts the node there, with the objects above it; null removes what is there. */
  putAtPath(path: string, node: SettingNode): void {
    const end = path.lastIndexOf('.');
    const [parentPath, key] = [path.slice(0, Math.max(end, 0)), path.slice(end + 1)];
    if (node === null) this.removeKey(parentPath, key);
    else this.putChild(parentPath, key, node);
  }

  putChild(path: string, key: string, node: SettingNode): void {
    const parent = this.findNode(path, true);
    if (isObject(parent)) putChild(parent, key, node);
  }

  removeKey(path: string, key: string): void {
    delete this.getObject(path)?.[key];
  }

  clearCached(path: string): void {
    this.cache.delete(path);
  }

  /** Tells which values it forgot. */
  clearCachedUnder(path: string): string[] {
    const paths = [...this.cache.keys()].filter((cached) => cached.startsWith(`${path}.`));
    for (const cached of paths) this.cache.delete(cached);
    return paths;
  }

  clearCache(): void {
    this.cache.clear();
  }

  /** Puts a copy of the source's object under a key of this tree. */
  copySubtree(source: PropertiesStore, sourcePath: string, path: string, key: string): void {
    const node = source.getObject(sourcePath);
    if (node) this.putChild(path, key, copyOf(node));
  }

  /** The paths of all settings under the path. */
  collectSettingPaths(path: string): string[] {
    return Object.entries(this.getObject(path) ?? {}).flatMap(([key, child]) => {
      const childPath = `${path}.${key}`;
      if (!isObject(child)) return [];
      return Object.hasOwn(child, 'y') ? [childPath] : this.collectSettingPaths(childPath);
    });
  }

  /**
   * Lays a value over what is at the path, leaf by leaf; null removes. Drawing objects and the templates of drawing
   * tools come whole, in the shape of the template that is here; without one they are left out.
   */
  update(path: string, node: SettingNode): void {
    this.merge(path, copyOf(node));
  }

  /** Lays all settings of another store over these. */
  updateFrom(other: PropertiesStore): void {
    if (!other.root) throw new Error('There are no settings');
    for (const [key, child] of Object.entries(other.root)) if (child !== null) this.update(key, child);
  }

  /** The whole tree, to make another store of. */
  toString(): string {
    return JSON.stringify(this.root);
  }

  isToolTemplatePath(path: string): boolean {
    const [root, code, ...rest] = path.split('.');
    return root === 'k2' && code !== 'w' && rest.length === 0 && this.getStringList('k2.w').includes(code);
  }

  private merge(path: string, node: SettingNode): void {
    if (!isObject(node)) {
      this.putAtPath(path, node);
      return;
    }
    const keys = path.split('.');
    const isDrawing = keys[0] === 'k2' && keys.length === 4;
    if (isDrawing || this.isToolTemplatePath(path)) {
      const template = this.getObject(isDrawing ? `k2.${String(childOf(node, 'w'))}` : path);
      if (!template) return;
      conformToTemplate(template, node);
      this.putAtPath(path, node);
      return;
    }
    if (!isObject(this.findNode(path, true))) throw new Error(`${path} holds a value, not settings`);
    for (const [key, child] of Object.entries(node)) this.merge(`${path}.${key}`, child);
  }

  /** Stays at a node that has no children, and at null when a key is missing. */
  private findNode(path: string, create: boolean): SettingNode {
    let node: SettingNode = this.root;
    for (const key of path.split('.')) {
      if (key === '' || !isObject(node)) continue;
      if (create && !Object.hasOwn(node, key)) putChild(node, key, {});
      node = childOf(node, key) ?? null;
    }
    return node;
  }

  /** The value of the setting at the path. One path is read by one kind of getter. */
  private read(path: string, cached?: string | number | boolean): SettingNode | undefined {
    const record = this.getNode(path);
    if (cached !== undefined) throw new Error(`Setting ${path} is read as two kinds of value`);
    if (record === null) return undefined;
    if (!isObject(record)) throw new Error(`${path} is no setting`);
    return childOf(record, 'y');
  }

  private setValue(path: string, key: string, value: string | number): void {
    const node = this.getObject(path);
    if (!node) return;
    putChild(node, key, value);
    this.cache.delete(`${path}.${key}`);
    if (key === 'y') this.cache.set(path, value);
  }

  private remember<T extends string | number | boolean>(path: string, value: T): T {
    this.cache.set(path, value);
    return value;
  }
}

function parseObject(text: string): SettingObject | null {
  try {
    const parsed: unknown = JSON.parse(text);
    return isObject(parsed) ? parsed : null;
  } catch {
    return null;
  }
}
