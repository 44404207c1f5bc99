import { Injectable, inject } from '@angular/core';
import type { Observable } from 'rxjs';
import { ModalOpener, type ModalRequest } from '@ui/modal/modal-opener';
import { slidingPage } from '@ui/modal/modal-options';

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
    return this.opener.open({ ...slidingPage, load, resultWhen: 'closed' });
  }
}
