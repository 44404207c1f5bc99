import { Injectable, InjectionToken, inject } from '@angular/core';
import { type Observable, asyncScheduler, defer, map, of, shareReplay, subscribeOn } from 'rxjs';
import { STATIC_URLS } from '@core/tokens';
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
  private readonly files = new Map<string, Observable<string>>();
  /** Held, so that a row that comes back finds its picture in the browser's memory. */
  private readonly pictures: HTMLImageElement[] = [];

  /** As a background picture; nothing for an empty name. */
  getImage(name: string | null | undefined): Observable<string | undefined> {
    return name ? this.getFile(name).pipe(map((address) => `url("${address}")`)) : of(undefined);
  }

  /** The address of the picture, or of its placeholder. */
  getFile(name: string): Observable<string> {
    const known = this.files.get(name);
    if (known) return known;
    const file = defer(() => this.load(name)).pipe(
      // not in the task that draws the row: a list that scrolls draws several in a frame
      subscribeOn(asyncScheduler),
      shareReplay(1),
    );
    this.files.set(name, file);
    return file;
  }

  /** Names come from outside: whatever would end the path is escaped. */
  getLogoUrl(name: string, base: string): string {
    return base + name.split('/').map(encodeURIComponent).join('/') + '.svg';
  }

  private async load(name: string): Promise<string> {
    for (const candidate of pictureNames(name)) {
      const picture = await loaded(this.getLogoUrl(candidate, this.storage));
      if (!picture) continue;
      this.pictures.push(picture);
      return picture.src;
    }
    setTimeout(() => this.files.delete(name), PLACEHOLDER_MS);
    return instrumentLogoPlaceholder(name);
  }
}

/** An image costs the browser far less than a request whose answer goes through the page. */
function loaded(address: string): Promise<HTMLImageElement | null> {
  return new Promise((done) => {
    const picture = new Image();
    const answer = (result: HTMLImageElement | null) => {
      picture.onload = picture.onerror = null;
      done(result);
    };
    picture.onload = () => answer(picture);
    picture.onerror = () => answer(null);
    picture.src = address;
  });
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
