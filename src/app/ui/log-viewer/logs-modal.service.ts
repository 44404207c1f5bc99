import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ModalOpener } from '../modal/modal-opener';
import { defaultModalOptions } from '../modal/modal-options';

@Injectable({ providedIn: 'root' })
export class LogsModalService {
  private readonly opener = inject(ModalOpener);

  /** Ends when the viewer is closed. */
  showLogs(): Observable<unknown> {
    const { size, modalClass, ...slide } = defaultModalOptions;
    return this.opener.open({
      ...slide,
      load: () => import('./log-list.component').then((file) => file.LogListComponent),
      classes: [size, modalClass],
      resultWhen: 'closed',
    });
  }
}
