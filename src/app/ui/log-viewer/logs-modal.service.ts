import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ModalOpener, loadKitModals } from '../modal/modal-opener';
import { slidingPage } from '../modal/modal-options';

const load = () => import('./log-list.component').then((file) => file.LogListComponent);

@Injectable({ providedIn: 'root' })
export class LogsModalService {
  private readonly opener = inject(ModalOpener);

  /** The log is wanted most when there is no network to fetch its viewer from. */
  async fetchViewer(): Promise<void> {
    await Promise.allSettled([loadKitModals(), load()]);
  }

  /** Ends when the viewer is closed. */
  showLogs(): Observable<unknown> {
    return this.opener.open({ ...slidingPage, load, resultWhen: 'closed' });
  }
}
