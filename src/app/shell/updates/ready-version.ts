import { Injectable, inject } from '@angular/core';
import { WindowRef } from '@core/window-ref';

/**
 * The offline worker tells of a new version only once, often before the server asks for it and before the worker's
 * controller has been loaded. So the page listens by itself, from the start.
 */
@Injectable({ providedIn: 'root' })
export class ReadyVersion {
  // a page that is not secure has no workers
  private readonly workers: ServiceWorkerContainer | undefined =
    inject(WindowRef).NativeWindow.navigator.serviceWorker;

  readonly seen = new Promise<void>((seen) =>
    this.workers?.addEventListener('message', ({ data }) => data?.type === 'VERSION_READY' && seen()),
  );
}
