/** The settings tree is JSON. Flags are stored as 1 and 0. */
export type SettingNode = string | number | boolean | null | SettingNode[] | SettingObject;

export interface SettingObject {
  [key: string]: SettingNode;
}

export function isObject(node: unknown): node is SettingObject {
  return typeof node === 'object' && node !== null && !Array.isArray(node);
}

/** A symbol or an object id can bear any name, also that of something every object inherits. */
export function childOf(node: SettingObject, key: string): SettingNode | undefined {
  return Object.hasOwn(node, key) ? node[key] : undefined;
}

export function putChild(node: SettingObject, key: string, child: SettingNode): void {
  if (key !== '__proto__') node[key] = child;
}

export function copyOf<T extends SettingNode>(node: T): T {
  return JSON.parse(JSON.stringify(node)) as T;
}
