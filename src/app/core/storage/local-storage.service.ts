import { Injectable, inject } from '@angular/core';
import { WindowRef } from '../window-ref';

/** The page's own storage of texts, read and written at once. The app itself keeps everything in `StorageService`. */
@Injectable({ providedIn: 'root' })
export class LocalStorageService {
  private readonly page = inject(WindowRef).NativeWindow;

  /** Where the browser blocks it, merely asking for it throws. */
  private get storage(): Storage {
    return this.page.localStorage;
  }

  getItem(key: string): string | null {
    try {
      return this.storage.getItem(key);
    } catch {
      return null;
    }
  }

  setItem(key: string, text: string): void {
    this.storage.setItem(key, text);
  }

  removeItem(key: string): void {
    this.storage.removeItem(key);
  }

  removeItems(...keys: string[]): void {
    keys.forEach((key) => this.removeItem(key));
  }
}
