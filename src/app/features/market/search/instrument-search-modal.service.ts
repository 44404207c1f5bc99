import { Injectable, inject } from '@angular/core';
import { defer, type Observable, Subject } from 'rxjs';
import { ANALYTICS } from '@core/tokens';
import type { HeaderIcon } from '@ui/header/header.component';
import { ModalOpener } from '@ui/modal/modal-opener';
import type { ModalOptions } from '@ui/modal/modal-options';
import { kitOptions } from '@ui/modal/modal.service';
import { INSTRUMENT_SEARCH_ICONS, type InstrumentPick, type InstrumentSearchOptions } from './search-options';

export interface InstrumentSearchModalOptions extends ModalOptions {
  props?: {
    opts?: InstrumentSearchOptions;
    /** Takes the place of the one whose left icon closes the search. */
    header?: { leftIcon?: HeaderIcon; rightIcon?: HeaderIcon };
  };
  /** The buttons that add an instrument to the opener's list, and remove it. */
  onInstrumentSelected?: (pick: InstrumentPick) => void;
  onInstrumentRemoved?: (pick: InstrumentPick) => void;
  /** A tap on the instrument itself. */
  onInstrumentViewed?: (pick: InstrumentPick) => void;
}

/** Opens the search for instruments. Each screen provides one of its own, which closes what this screen has opened. */
@Injectable()
export class InstrumentSearchModalService {
  private readonly opener = inject(ModalOpener);
  private readonly analytics = inject(ANALYTICS);
  private readonly icons = inject(INSTRUMENT_SEARCH_ICONS);
  private overlay: HTMLIonModalElement | undefined;
  private relays: Subject<InstrumentPick>[] = [];

  /** Opens when it is subscribed, and ends when the search is closed. */
  showInstrumentSearchModal({
    onInstrumentSelected,
    onInstrumentRemoved,
    onInstrumentViewed,
    ...options
  }: InstrumentSearchModalOptions): Observable<unknown> {
    return defer(() => {
      const [instrumentSelected, instrumentRemoved, instrumentViewed] = (this.relays = [
        relayTo(onInstrumentSelected),
        relayTo(onInstrumentRemoved),
        relayTo(onInstrumentViewed),
      ]);
      const back = { path: this.icons.back, color: 'medium', action: () => this.closeModal() };
      return this.opener.open({
        ...kitOptions(options),
        load: () => import('./instrument-search.component').then((file) => file.InstrumentSearchComponent),
        props: {
          header: { leftIcon: back },
          instrumentSelected,
          instrumentRemoved,
          instrumentViewed,
          ...options.props,
        },
        classes: [options.size, options.modalClass],
        resultWhen: 'closed',
        opened: (modal) => {
          this.overlay = modal;
          void this.analytics.logScreenView('Instrument search');
        },
      });
    });
  }

  /** At once nothing more is heard of the search; `after` is called when it has gone. */
  closeModal(after?: () => void): void {
    void this.overlay?.dismiss().then(() => after?.());
    this.relays.forEach((relay) => relay.complete());
  }
}

function relayTo(listener: ((pick: InstrumentPick) => void) | undefined): Subject<InstrumentPick> {
  const relay = new Subject<InstrumentPick>();
  relay.subscribe(listener);
  return relay;
}
