import { IllegalArgumentException } from '../../ground/errors/exceptions';

type JsonObject = Record<string, unknown>;

/** The engine's hold on an object of the page: the object itself, not a copy. */
export class UJSONObject {
  readonly scriptObject: JsonObject;

  constructor(scriptObject: object = {}) {
    this.scriptObject = scriptObject as JsonObject;
  }

  /** 0, false and the empty text read as null, like a missing property. */
  get(key: string): unknown {
    return (this.has(key) && this.scriptObject[key]) || null;
  }

  has(key: string): boolean {
    return Object.hasOwn(this.scriptObject, key);
  }

  hasNonNull(key: string): boolean {
    return this.has(key) && this.scriptObject[key] != null;
  }

  /** Inherited ones too. */
  keys(): string[] {
    const keys = [];
    for (const key in this.scriptObject) keys.push(key);
    return keys;
  }

  putArray(key: string, array: UJSONArray): void {
    this.scriptObject[key] = array.scriptObject;
  }

  setType(type: string): void {
    this.scriptObject['type'] = type;
  }

  remove(key: string): boolean {
    return this.has(key) && delete this.scriptObject[key];
  }

  toJson(): string {
    return JSON.stringify(this.scriptObject);
  }

  toString(): string {
    return this.toJson();
  }
}

/** The engine's hold on an array of the page: the array itself, not a copy. */
export class UJSONArray {
  readonly scriptObject: unknown[];

  constructor(scriptArray: unknown[] | null) {
    if (!scriptArray) throw new IllegalArgumentException('jsonArray is null');
    this.scriptObject = scriptArray;
  }

  static copyOf(list: readonly unknown[]): UJSONArray {
    return new UJSONArray([...list]);
  }
}
