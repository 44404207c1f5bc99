import { Injectable, inject } from '@angular/core';
import { WindowRef } from '../window-ref';

/** The page's own storage of texts, read and written at once. */
@Injectable({ providedIn: 'root' })
export class LocalStorageService {
  private readonly storage = inject(WindowRef).NativeWindow.localStorage;

  getItem(key: string): string | null {
    return this.storage.getItem(key);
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
