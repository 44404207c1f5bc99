import { PathLocationStrategy } from '@angular/common';
import { Injectable } from '@angular/core';

/** How many of the app's own pages lie behind an entry of the history; nothing when the app has not shown it. */
export const pagesBehind = (state: unknown) => (state as { pagesBehind?: number } | null)?.pagesBehind;

/** What an entry holds that comes after the one with this state. */
export const oneMoreBehind = (state: unknown) => ({ pagesBehind: (pagesBehind(state) ?? -1) + 1 });

/** Keeps the count in the entries themselves, where it outlasts a reload and follows each step back. */
@Injectable()
export class CountingLocationStrategy extends PathLocationStrategy {
  override pushState(state: object | null, title: string, url: string, query: string): void {
    super.pushState({ ...state, ...oneMoreBehind(this.getState()) }, title, url, query);
  }

  override replaceState(state: object | null, title: string, url: string, query: string): void {
    super.replaceState({ ...state, pagesBehind: pagesBehind(this.getState()) ?? 0 }, title, url, query);
  }
}
