import { inject } from '@angular/core';
import { catchError, type Observable, of } from 'rxjs';
import type { StorageKeys } from '@core/storage/storage-keys';
import { StorageService } from '@core/storage/storage.service';

/** Reads a stored setting; what can't be read counts as not stored. */
export function settingReader() {
  const storage = inject(StorageService);
  return <Value>(key: StorageKeys): Observable<Value | null> =>
    storage.getItem<Value>(key).pipe(catchError(() => of(null)));
}
