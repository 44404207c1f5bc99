/*
 * Opens the calendar, the country list and the instrument search for the corporate-event filter. A
 * date range goes back to the caller, while countries and instruments are written to
 * CorporateEventsStoreService tap by tap. An instrument lives in two places, the search selection
 * in the NgRx store and the filter's own entries, so adding and removing have to touch both.
 */
import { Injectable, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import type { Observable } from 'rxjs';
import type { InstrumentFeed } from '@core/state/state';
import { CorporateEventFilterKind, type DateRange } from '@store/events/model';
import { addSelected, removeSelected, setSelected } from '@store/search/actions';
import { ModalOpener } from '@ui/modal/modal-opener';
import { defaultModalOptions, ModalSize } from '@ui/modal/modal-options';
import { ModalService } from '@ui/modal/modal.service';
import { showCountryList } from '../../search/filter/instrument-search-countries.component';
import { InstrumentSearchModalService } from '../../search/instrument-search-modal.service';
import { hasFeed, type InstrumentPick, pickedRow } from '../../search/search-options';
import { CorporateEventsStoreService } from '../corporate-events-store.service';

const { COUNTRY, INSTRUMENT } = CorporateEventFilterKind;

/** What opens over the calendar's filter. Countries and instruments go into the filter as they are tapped. */
@Injectable()
export class CorporateEventsModalService {
  private readonly store = inject(Store);
  private readonly events = inject(CorporateEventsStoreService);
  private readonly modals = inject(ModalService);
  private readonly opener = inject(ModalOpener);
  private readonly search = inject(InstrumentSearchModalService);

  showCalendarModal(): Observable<DateRange | undefined> {
    return this.modals.showCalendarModal<DateRange>({
      rangeSelection: true,
      showTimePicker: false,
      size: ModalSize.CALENDARMULTI,
    });
  }

  showCountryList(): Observable<unknown> {
    // A country that is already chosen is taken out. Another one is given the COUNTRY type on its
    // way in, which sets it apart from the other entries of the same filter.
    return showCountryList(this.opener, this.events.countries, (country, isChosen) =>
      isChosen
        ? this.events.removeFilters([country])
        : this.events.updateFilters([{ ...country, type: COUNTRY }]),
    );
  }

  showInstrumentSearchModal(): Observable<unknown> {
    const chosen = this.events.instruments();
    // Copies the filter's instruments into the search selection before the modal opens, so that
    // both start out alike.
    if (chosen.length) this.store.dispatch(setSelected({ items: chosen.map(pickedRow) }));
    // Drops picks without a feed. The methods behind it identify an instrument by symbol and
    // feedId together, so a pick that lacks one could not be found again.
    const withFeed = (act: (pick: InstrumentFeed) => void) => (pick: InstrumentPick) => {
      if (hasFeed(pick)) act(pick);
    };
    // Viewing works as a toggle: an instrument that has an entry is removed, another is added.
    return this.search.showInstrumentSearchModal({
      ...defaultModalOptions,
      props: {
        opts: {
          defaultViewEnabled: true,
          popularViewEnabled: false,
          historyViewEnabled: true,
          actionsEnabled: true,
        },
      },
      onInstrumentSelected: withFeed((pick) => this.add(pick)),
      onInstrumentRemoved: withFeed((pick) => this.remove(pick)),
      onInstrumentViewed: withFeed((pick) => (this.entryOf(pick) ? this.remove(pick) : this.add(pick))),
    });
  }

  private add(pick: InstrumentFeed): void {
    this.store.dispatch(addSelected({ item: pickedRow(pick) }));
    // The id is random and new with each add, so it says nothing about the instrument. The fields
    // after the spread win over those of the pick.
    this.events.updateFilters([{ ...pick, id: crypto.randomUUID(), type: INSTRUMENT, text: pick.symbol }]);
  }

  private remove(pick: InstrumentFeed): void {
    this.store.dispatch(removeSelected({ item: pickedRow(pick) }));
    // The pick does not know the random id of its entry, so the stored entry is looked up and
    // handed over. Without one only the search selection changes.
    const entry = this.entryOf(pick);
    if (entry) this.events.removeFilters([entry]);
  }

  private entryOf({ symbol, feedId }: InstrumentFeed) {
    return this.events.instruments().find((entry) => entry.symbol === symbol && entry.feedId === feedId);
  }
}
