import { childOf, copyOf, isObject, putChild, type SettingNode, type SettingObject } from './node';

/** Only objects have anchors, their templates have none. */
const ANCHORS = 'e3';

/** Gives a stored drawing object the shape of its tool's template. Its own values and its anchors stay. */
export function conformToTemplate(template: SettingObject, stored: SettingObject): void {
  const { [ANCHORS]: _none, ...shape } = copyOf(template);
  for (const key of ['w', 'h']) delete stored[key];
  conformEntries(shape, stored, ANCHORS);
}

function conformEntries(template: SettingObject, stored: SettingObject, keep?: string): void {
  for (const [key, value] of Object.entries(template)) conformEntry(key, stored, value, childOf(stored, key));
  for (const key of Object.keys(stored)) {
    if (key !== keep && !Object.hasOwn(template, key)) delete stored[key];
  }
}

function conformEntry(
  key: string,
  parent: SettingObject,
  template: SettingNode,
  stored: SettingNode | undefined,
): void {
  // item order and groups always come from the template
  const isOrder = key === 'q' || key === 'h';
  if (isObject(template) && isObject(stored) && !isOrder) conformEntries(template, stored);
  else if (stored === undefined || isOrder || isObject(template) !== isObject(stored)) {
    putChild(parent, key, template);
  }
}
