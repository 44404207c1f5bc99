/*
 * Gives an effect a function that reads a key and passes the value through the caller's check;
 * call it where inject is allowed.
 */
import { inject } from '@angular/core';
import { map, type Observable } from 'rxjs';
import type { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

/** Reads what is well-formed of a stored setting. */
export function settingReader() {
  const storage = inject(StorageService);
  return <Value>(key: StorageKeys, wellFormed: (stored: unknown) => Value): Observable<Value> =>
    storage.getItem(key).pipe(map(wellFormed));
}
