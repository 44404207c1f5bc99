import { Injectable, inject } from '@angular/core';
import { Observable } from 'rxjs';
import { WindowRef } from '../window-ref';

/** Raise `VERSION` with every new store, or it is never made. */
export enum IndexedDbStoreName {
  CONFIG = 'kx_config',
  CHART = 'chart_history',
}
const NAME = 'LUMORA_APP';
const VERSION = 2;

/** One store of the local database. Work starts when a stream is subscribed, and is done when it completes. */
export interface LocalStore {
  readonly name: string;
  getItem<Value>(key: string): Observable<Value | undefined>;
  /** A value that counts as false (0 and the empty text too) takes the entry away. */
  setItem(key: string, value: unknown): Observable<null>;
  /** Reads and writes back in one piece, so that changes that overlap don't undo each other. */
  changeItem<Value>(key: string, change: (value: Value | undefined) => Value): Observable<null>;
  removeItem(key: string): Observable<null>;
  /** Takes away each entry whose key begins so. */
  removeItems(beginning: string): Observable<null>;
  clearStorage(): Observable<null>;
}

@Injectable({ providedIn: 'root' })
export class IndexedDbStorageService {
  private readonly page = inject(WindowRef).NativeWindow;
  private open: Promise<IDBDatabase> | undefined;

  getStorage(name: IndexedDbStoreName): LocalStore {
    const write = (change: (store: IDBObjectStore, done: () => void) => void) =>
      this.operation<null>(name, 'readwrite', (store, emit) => change(store, () => emit(null)));
    const setItem = (key: string, value: unknown) => write((store, done) => put(store, key, value, done));
    return {
      name,
      getItem: <Value>(key: string) =>
        this.operation<Value | undefined>(name, 'readonly', (store, emit) => {
          const request: IDBRequest<Value | undefined> = store.get(key);
          request.onsuccess = () => emit(request.result);
        }),
      setItem,
      changeItem: <Value>(key: string, change: (value: Value | undefined) => Value) =>
        write((store, done) => {
          const request: IDBRequest<Value | undefined> = store.get(key);
          request.onsuccess = () => put(store, key, change(request.result), done);
        }),
      removeItem: (key) => setItem(key, null),
      removeItems: (beginning) =>
        write((store, done) => {
          const keys = IDBKeyRange.bound(beginning, `${beginning}\uffff`);
          store.delete(keys).onsuccess = done;
        }),
      clearStorage: () => write((store, done) => (store.clear().onsuccess = done)),
    };
  }

  private operation<Value>(
    name: string,
    mode: IDBTransactionMode,
    work: (store: IDBObjectStore, emit: (value: Value) => void) => void,
  ): Observable<Value> {
    return new Observable((subscriber) => {
      this.database()
        .then((database) => {
          const transaction = database.transaction(name, mode);
          transaction.oncomplete = () => subscriber.complete();
          transaction.onerror = transaction.onabort = (event) => subscriber.error(event);
          work(transaction.objectStore(name), (value) => subscriber.next(value));
        })
        .catch((failure: unknown) => {
          this.open = undefined;
          subscriber.error(failure);
        });
    });
  }

  private database(): Promise<IDBDatabase> {
    return (this.open ??= this.openAt(VERSION));
  }

  /** Without a version: as it is. */
  private openAt(version?: number): Promise<IDBDatabase> {
    return new Promise((resolve, reject) => {
      const request = this.page.indexedDB.open(NAME, version);
      request.onupgradeneeded = () => {
        const missing = Object.values(IndexedDbStoreName).filter(
          (store) => !request.result.objectStoreNames.contains(store),
        );
        missing.forEach((store) => request.result.createObjectStore(store));
      };
      request.onerror = (failure) =>
        // a newer version of the app was here: it has been taken back, or runs in another window
        version && request.error?.name === 'VersionError' ? resolve(this.openAt()) : reject(failure);
      request.onsuccess = () => {
        const database = request.result;
        // phones close it after a long pause
        database.onclose = () => (this.open = undefined);
        // a newer version of the app waits in another window
        database.onversionchange = () => {
          database.close();
          this.open = undefined;
        };
        resolve(database);
      };
    });
  }
}

function put(store: IDBObjectStore, key: string, value: unknown, done: () => void): void {
  const request = value ? store.put(value, key) : store.delete(key);
  request.onsuccess = done;
}
