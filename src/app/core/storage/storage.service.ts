import { Injectable } from '@angular/core';
import { Preferences } from '../phone';
import {
  catchError,
  defaultIfEmpty,
  forkJoin,
  from,
  map,
  type Observable,
  of,
  type OperatorFunction,
  switchMap,
} from 'rxjs';

export interface StoredPair {
  key: string;
  value: unknown;
}
type Maybe<T> = T | false | null | undefined | '';

/**
 * The phone's key-value preferences. A call starts its work at once; the stream delivers the outcome.
 * The operators do their work for every value that comes in, and skip keys and pairs that are not there.
 */
@Injectable({ providedIn: 'root' })
export class StorageService {
  /** The value as it was written, or null. A text that reads as JSON comes back as what it says: see `getText`. */
  getItem<Value = unknown>(key: string): Observable<Value | null> {
    return this.getText(key).pipe(map((text) => (text === null ? null : (decode(text) as Value))));
  }

  /** The stored text as it stands: a token or an id made of digits stays a text. Null when it can't be read. */
  getText(key: string): Observable<string | null> {
    return from(Preferences.get({ key })).pipe(
      map(({ value }) => value),
      catchError(() => of(null)),
    );
  }

  getItems(...keys: Maybe<string>[]): Observable<unknown[]> {
    return all(present(keys).map((key) => this.getItem(key)));
  }

  /** No value takes the key away. */
  setItem(key: string, value: unknown): Observable<void> {
    if (value === null || value === undefined) return this.removeItem(key);
    return from(
      Preferences.set({ key, value: typeof value === 'object' ? JSON.stringify(value) : String(value) }),
    );
  }

  removeItem(key: string): Observable<void> {
    return from(Preferences.remove({ key }));
  }

  /** One stream a key: all removals start at once, the caller joins them. */
  removeItems(...keys: Maybe<string>[]): Observable<void>[] {
    return present(keys).map((key) => this.removeItem(key));
  }

  clear(): Observable<void> {
    return from(Preferences.clear());
  }

  keys(): Observable<string[]> {
    return from(Preferences.keys()).pipe(map(({ keys }) => keys));
  }

  hasKey(key: string): Observable<boolean> {
    return this.keys().pipe(map((keys) => keys.includes(key)));
  }

  getStorageItemsOperator(...keys: Maybe<string>[]): OperatorFunction<unknown, unknown[]> {
    return switchMap(() => this.getItems(...keys));
  }

  getStorageItemsPropagationOperator<T>(...keys: Maybe<string>[]): OperatorFunction<T, [T, ...unknown[]]> {
    return switchMap((value) =>
      this.getItems(...keys).pipe(map((stored): [T, ...unknown[]] => [value, ...stored])),
    );
  }

  setStorageItemsOperator(...pairs: Maybe<StoredPair>[]): OperatorFunction<unknown, unknown[]> {
    return switchMap(() => this.setItems(pairs));
  }

  setStorageItemsPropagationOperator<T>(...pairs: Maybe<StoredPair>[]): OperatorFunction<T, T> {
    return switchMap((value) => this.setItems(pairs).pipe(map(() => value)));
  }

  removeStorageItemsOperator(...keys: Maybe<string>[]): OperatorFunction<unknown, unknown[]> {
    return switchMap(() => all(this.removeItems(...keys)));
  }

  removeStorageItemsPropagationOperator<T>(...keys: Maybe<string>[]): OperatorFunction<T, T> {
    return switchMap((value) => all(this.removeItems(...keys)).pipe(map(() => value)));
  }

  private setItems(pairs: Maybe<StoredPair>[]): Observable<unknown[]> {
    return all(
      present(pairs)
        .filter(({ key }) => key)
        .map(({ key, value }) => this.setItem(key, value)),
    );
  }
}

const present = <T>(items: Maybe<T>[]) => items.filter((item): item is T => !!item);

/** Waits for all; with nothing to wait for it answers at once, where a bare join would end without a value. */
const all = <T>(work: Observable<T>[]): Observable<T[]> => forkJoin(work).pipe(defaultIfEmpty([]));

function decode(text: string): unknown {
  try {
    const value: unknown = JSON.parse(text);
    // an id of twenty digits, or digits with one "e", would lose its value as a number
    return typeof value === 'number' && String(value) !== text ? text : value;
  } catch {
    return text;
  }
}
