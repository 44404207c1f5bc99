import { Injectable, InjectionToken, inject } from '@angular/core';
import { type Observable, asyncScheduler, defer, of, shareReplay, subscribeOn } from 'rxjs';
import { STATIC_URLS } from '@core/tokens';
import { pictureAt } from '../pictures/picture-at';
import { instrumentLogoPlaceholder } from './logo-placeholder';

/** Ends where a picture's name begins. */
export const LOGO_STORAGE_URL = new InjectionToken('static_logo_storage_url_token', {
  factory: () => inject(STATIC_URLS).logosURL,
});

/** How long a name keeps its placeholder before its picture is asked for again. */
const PLACEHOLDER_MS = 60_000;

/** Fetches each picture once in the app's life. */
@Injectable({ providedIn: 'root' })
export class InstrumentLogoLoader {
  private readonly storage = inject(LOGO_STORAGE_URL);
  private readonly pictures = new Map<string, Observable<Element>>();

  /** The picture or its placeholder, to be cloned; nothing for an empty name. */
  getImage(name: string | null | undefined): Observable<Element | undefined> {
    if (!name) return of(undefined);
    const known = this.pictures.get(name);
    if (known) return known;
    const picture = defer(() => this.load(name)).pipe(
      // not in the task that draws the row: a list that scrolls draws several in a frame
      subscribeOn(asyncScheduler),
      shareReplay(1),
    );
    this.pictures.set(name, picture);
    return picture;
  }

  /** Names come from outside: whatever would end the path is escaped. */
  getLogoUrl(name: string, base: string): string {
    return base + name.split('/').map(encodeURIComponent).join('/') + '.svg';
  }

  private async load(name: string): Promise<Element> {
    for (const candidate of pictureNames(name)) {
      const picture = await pictureAt(this.getLogoUrl(candidate, this.storage));
      if (picture) return picture;
    }
    setTimeout(() => this.pictures.delete(name), PLACEHOLDER_MS);
    return instrumentLogoPlaceholder(name);
  }
}

/** A listing such as "TSLA.nq" may have a picture of its own, which is the better one, or that of its company. */
function pictureNames(name: string): string[] {
  const first = name.indexOf('.');
  if (first < 0) return [name];
  const last = name.lastIndexOf('.');
  return [last === first ? name : name.slice(0, last), name.slice(0, first)].map((text) =>
    text.toUpperCase(),
  );
}
