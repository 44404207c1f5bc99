import { ErrorHandler, inject } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Subject, exhaustMap } from 'rxjs';
import { reportFailure } from '@core/errors/end-on-failure';
import type { InstrumentFeed } from '@core/state/state';
import { defaultModalOptions } from '@ui/modal/modal-options';
import { InstrumentSearchModalService } from './instrument-search-modal.service';
import { hasFeed, type InstrumentPick } from './search-options';

/**
 * For a screen about one instrument: opens the search, which closes with the one that the screen is to `show` next.
 * The screen provides the `InstrumentSearchModalService`.
 */
export function injectInstrumentSwitch(show: (instrument: InstrumentFeed) => void): () => void {
  const search = inject(InstrumentSearchModalService);
  const errors = inject(ErrorHandler);
  const taps = new Subject<void>();
  const onInstrumentViewed = (pick: InstrumentPick) => {
    if (!hasFeed(pick)) return;
    show(pick);
    search.closeModal();
  };
  taps
    .pipe(
      exhaustMap(() =>
        search
          .showInstrumentSearchModal({ ...defaultModalOptions, onInstrumentViewed })
          .pipe(reportFailure(errors)),
      ),
      takeUntilDestroyed(),
    )
    .subscribe();
  return () => taps.next();
}
