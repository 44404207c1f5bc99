import { Injectable, inject } from '@angular/core';
import { ModalController } from '@ionic/angular';
import { from, type Observable, tap } from 'rxjs';

@Injectable({ providedIn: 'root' })
export class LogsModalService {
  private readonly modals = inject(ModalController);

  /** Emits the viewer once it opens. */
  showLogs(): Observable<HTMLIonModalElement> {
    const created = import('./log-list.component').then(({ LogListComponent }) =>
      this.modals.create({ component: LogListComponent, cssClass: 'full-screen kx-modal' }),
    );
    return from(created).pipe(tap((modal) => void modal.present()));
  }
}
