import { Injectable, InjectionToken, Pipe, type PipeTransform, inject } from '@angular/core';

export interface FuseOptions {
  /** The fields that are searched; without them the item itself is. */
  keys?: readonly string[];
  caseSensitive?: boolean;
}
export const FUSE_OPTIONS = new InjectionToken<FuseOptions>('fuse_options_token', { factory: () => ({}) });

/** The items that hold every word of the query, wherever it stands, in the list's own order. */
@Injectable({ providedIn: 'root' })
@Pipe({ name: 'fuse' })
export class FusePipe implements PipeTransform {
  private readonly defaults = inject(FUSE_OPTIONS);

  transform<Item>(list: readonly Item[], query: string, options: FuseOptions = {}): readonly Item[] {
    const { keys, caseSensitive } = { ...this.defaults, ...options };
    const written = (text: string) => (caseSensitive ? text : text.toLowerCase());
    const words = written(query).split(/\s+/).filter(Boolean);
    const searched = (item: Item): unknown[] => keys?.map((key) => item[key as keyof Item]) ?? [item];
    return list.filter((item) => {
      const texts = searched(item).map((text) => written(String(text ?? '')));
      return words.every((word) => texts.some((text) => text.includes(word)));
    });
  }
}
