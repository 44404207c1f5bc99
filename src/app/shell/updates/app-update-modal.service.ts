/*
 * Opens the update dialog and sees to it that there is one at a time, by a flag set before opening
 * and cleared when the stream ends. A minor update can be dismissed by a tap on the backdrop, a
 * major one can't.
 */
import { Injectable, inject } from '@angular/core';
import { finalize } from 'rxjs';
import { ModalOpener } from '@ui/modal/modal-opener';
import { slidingPage } from '@ui/modal/modal-options';
import { MANDATORY_UPDATE_ID } from '@ui/modal/top-modal';
import type { Upgrade } from './app-update.component';

@Injectable({ providedIn: 'root' })
export class AppUpdateModalService {
  private readonly modals = inject(ModalOpener);
  private isOpen = false;

  /** Opens nothing while either of the two dialogs is open. */
  showUpdate(upgrade: Upgrade): void {
    if (this.isOpen) return;
    // Set before the component is loaded, so a second call during loading opens nothing. Finalize
    // clears it on completion and on error alike.
    this.isOpen = true;
    this.modals
      .open({
        ...slidingPage,
        id: upgrade === 'minor' ? 'optional-upgrade-modal' : MANDATORY_UPDATE_ID,
        load: () => import('./app-update.component').then(({ AppUpdateComponent }) => AppUpdateComponent),
        props: { upgrade },
        backdropDismiss: upgrade === 'minor',
        resultWhen: 'closing',
        isUnasked: true,
      })
      .pipe(finalize(() => (this.isOpen = false)))
      .subscribe();
  }
}
