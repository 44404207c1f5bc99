import { Injectable, inject } from '@angular/core';
import { type Observable, defer, switchMap } from 'rxjs';
import { ModalOpener, loadKitModals } from '../modal/modal-opener';

/** So many taps at one place open the log: the only way to read it on a phone. */
export const TAPS_FOR_THE_LOG = 13;

const load = () => import('./log-list.component').then((file) => file.LogListComponent);
/** Its movements are the kit's, which is no part of the first load. */
const loadOptions = () => import('../modal/modal-options');

@Injectable({ providedIn: 'root' })
export class LogsModalService {
  private readonly opener = inject(ModalOpener);

  /** The log is wanted most when there is no network to fetch its viewer from. */
  async fetchViewer(): Promise<void> {
    await Promise.allSettled([loadKitModals(), loadOptions(), load()]);
  }

  /** Ends when the viewer is closed. */
  showLogs(): Observable<unknown> {
    return defer(loadOptions).pipe(
      switchMap(({ slidingPage }) => this.opener.open({ ...slidingPage, load, resultWhen: 'closed' })),
    );
  }
}
