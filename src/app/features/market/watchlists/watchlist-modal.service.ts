import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ModalOpener, type ModalRequest } from '@ui/modal/modal-opener';
import { defaultModalOptions } from '@ui/modal/modal-options';
import { kitOptions } from '@ui/modal/modal.service';

/** The dialogs of the watchlists. Each opens when it is subscribed, and ends when it is closed. */
@Injectable({ providedIn: 'root' })
export class WatchlistModalService {
  private readonly opener = inject(ModalOpener);

  showWatchlistSelection(): Observable<unknown> {
    return this.show(() =>
      import('./selection/watchlist-selection.component').then((file) => file.WatchlistSelectionComponent),
    );
  }

  showWatchlistEdit(): Observable<unknown> {
    return this.show(() =>
      import('./edit/watchlist-edit.component').then((file) => file.WatchlistEditComponent),
    );
  }

  /** Gives the name of a new list. */
  showNameDialog(): Observable<string | undefined> {
    return this.show(() =>
      import('./selection/watchlist-name-dialog.component').then((file) => file.WatchlistNameDialogComponent),
    );
  }

  private show<Result>(load: ModalRequest['load']): Observable<Result | undefined> {
    const { size, modalClass } = defaultModalOptions;
    return this.opener.open({
      ...kitOptions(defaultModalOptions),
      load,
      classes: [size, modalClass],
      resultWhen: 'closed',
    });
  }
}
