import { HttpClient, HttpErrorResponse, HttpStatusCode } from '@angular/common/http';
import { Injectable, InjectionToken, inject } from '@angular/core';
import {
  type Observable,
  asyncScheduler,
  catchError,
  forkJoin,
  map,
  of,
  shareReplay,
  subscribeOn,
} from 'rxjs';
import { STATIC_URLS } from '@core/tokens';
import { instrumentLogoPlaceholder } from './logo-placeholder';

/** Ends where a picture's name begins. */
export const LOGO_STORAGE_URL = new InjectionToken('static_logo_storage_url_token', {
  factory: () => inject(STATIC_URLS).logosURL,
});

/** A picture, or why there is none. */
type Answer = Blob | { missing: boolean };

/** Fetches each picture once in the app's life. */
@Injectable({ providedIn: 'root' })
export class InstrumentLogoLoader {
  private readonly http = inject(HttpClient);
  private readonly storage = inject(LOGO_STORAGE_URL);
  private readonly files = new Map<string, Observable<string>>();

  /** As a background picture; nothing for an empty name. */
  getImage(name: string | null | undefined): Observable<string | undefined> {
    return name ? this.getFile(name).pipe(map((address) => `url("${address}")`)) : of(undefined);
  }

  /** The address of the picture, or of its placeholder. */
  getFile(name: string): Observable<string> {
    const known = this.files.get(name);
    if (known) return known;
    const file = forkJoin(pictureNames(name).map((picture) => this.fetch(picture))).pipe(
      // not in the task that draws the row: a list that scrolls draws several in a frame
      subscribeOn(asyncScheduler),
      map((answers) => {
        const picture = answers.find((answer) => answer instanceof Blob);
        // anything but a plain "not there" may be better next time
        if (!picture && !answers.every((answer) => 'missing' in answer && answer.missing))
          this.files.delete(name);
        return URL.createObjectURL(picture ?? instrumentLogoPlaceholder(name));
      }),
      shareReplay(1),
    );
    this.files.set(name, file);
    return file;
  }

  /** Names come from outside: whatever would end the path is escaped. */
  getLogoUrl(name: string, base: string): string {
    return base + name.split('/').map(encodeURIComponent).join('/') + '.svg';
  }

  private fetch(picture: string): Observable<Answer> {
    return this.http.get(this.getLogoUrl(picture, this.storage), { responseType: 'text' }).pipe(
      map((svg) => new Blob([svg], { type: 'image/svg+xml' })),
      catchError((error: unknown) =>
        of({
          missing: error instanceof HttpErrorResponse && error.status === Number(HttpStatusCode.NotFound),
        }),
      ),
    );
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
