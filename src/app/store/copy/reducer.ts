/*
 * Holds what the copy-trading screens show: four lists of sections, the open trader's page, the
 * lists for the filter and one shared error. A load empties its part and the answer fills it, so
 * absent sections mean waiting and an empty array means there is nothing to show. Answers and
 * notices may come in any order, so they are checked against the trader on the page or put aside
 * until the list is there. Every change makes new objects and leaves the held ones as they were.
 */
import { createReducer, on } from '@ngrx/store';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import { CopyTradeSection } from '@sdk/arrangement/copy-trade-sections';
import { ProviderCard, type ProviderCardSection } from '@sdk/arrangement/provider-card';
import { type FilterChips, changedChips } from '../filter-chips';
import type { DealModel } from '../positions/deal-model';
import * as Copy from './actions';
import {
  ALL_RATING_PERIOD,
  type CopyTraderDetails,
  type CopyTraderState,
  type FilterConfig,
  type RatingFilterEntry,
  TraderTab,
  periodEntry,
} from './model';

/** Sections that are absent are being loaded. */
interface CopyScreen {
  sections?: readonly CopyTradeSection[] | undefined;
}

export interface CopyState {
  /** The screen from which a trader's page was last opened. */
  origin: ArrangementType | undefined;
  top: CopyScreen;
  rating: CopyScreen & {
    filter?: FilterChips<RatingFilterEntry> | undefined;
    /** By profit: 1 ascending, -1 or absent descending. */
    sort?: 1 | -1;
    favoritesOnly?: boolean;
  };
  subscriptions: CopyScreen & {
    /** Sections that have changed since they were asked for: their answer may be older. */
    notified?: readonly CopyTradeSection[];
  };
  strategy: CopyScreen;
  /**
   * The card, the deals and the page's state are separate, so emptying the card for a reload
   * leaves the chosen segment and filters in place.
   */
  trader: {
    trader?: CopyTraderDetails | undefined;
    deals?: readonly DealModel[] | undefined;
    state: CopyTraderState;
  };
  filterConfig?: FilterConfig;
  /** Of the last request that failed. */
  error?: unknown;
}

/**
 * Without an id the state belongs to nobody, and the next trader to be checked gets a fresh one.
 */
const freshState = (traderId?: number): CopyTraderState => ({
  traderId,
  selectedSegment: TraderTab.OVERVIEW,
  filters: {},
});

/**
 * The period chip exists before the server's lists do, so its text is the raw period key until
 * they arrive and it is relabelled.
 */
const initial: CopyState = {
  origin: ArrangementType.Top,
  top: {},
  rating: { filter: new Map([['period', periodEntry(ALL_RATING_PERIOD)]]) },
  subscriptions: {},
  strategy: {},
  trader: { state: freshState() },
};

type Part = 'top' | 'rating' | 'subscriptions' | 'strategy' | 'trader';

/**
 * Copies the state and the named part only. The other parts keep their identity, so memoized
 * selectors that depend on them don't compute again.
 */
const changed = <Name extends Part>(
  state: CopyState,
  part: Name,
  values: Partial<CopyState[Name]>,
): CopyState => ({ ...state, [part]: { ...state[part], ...values } });

/** Another try ends the error, and so does any answer. */
const renewed: typeof changed = (state, part, values) =>
  changed({ ...state, error: undefined }, part, values);

/**
 * The key has to be present with undefined: spread over the held part, it overwrites the old
 * sections, which an empty object would leave in place.
 */
const loading = { sections: undefined };

export const copyReducer = createReducer(
  initial,
  on(Copy.resetCopyTrading, () => initial),
  on(Copy.copyError, (state, { error }): CopyState => ({ ...state, error })),
  on(Copy.updateOrigin, (state, { origin }): CopyState => ({ ...state, origin })),
  on(Copy.addFilterFields, (state, { periods, fields }): CopyState => ({
    ...state,
    filterConfig: { periods, fields },
  })),

  on(Copy.loadFilterFields, (state): CopyState => ({ ...state, error: undefined })),
  on(Copy.loadTop, Copy.clearTop, (state) => renewed(state, 'top', loading)),
  on(Copy.loadRating, Copy.clearRating, (state) => renewed(state, 'rating', loading)),
  on(Copy.loadSubscriptions, Copy.clearSubscriptions, (state) =>
    renewed(state, 'subscriptions', { ...loading, notified: [] }),
  ),
  on(Copy.loadStrategy, Copy.clearStrategy, (state) => renewed(state, 'strategy', loading)),
  on(Copy.addTop, (state, { sections }) => renewed(state, 'top', { sections })),
  on(Copy.addRating, (state, { sections }) => renewed(state, 'rating', { sections })),
  on(Copy.addSubscriptions, (state, { sections }) => {
    const { notified = [] } = state.subscriptions;
    // Notices that came during the load are laid over the answer and win. If the answer has the
    // orders 1 and 2 and a notice said that 2 is now empty, only 1 remains.
    return renewed(state, 'subscriptions', { sections: notified.reduce(withSection, sections) });
  }),
  on(Copy.addStrategy, (state, { sections }) => renewed(state, 'strategy', { sections })),
  on(Copy.upsertSubscriptions, (state, { section }) => {
    const { sections, notified = [] } = state.subscriptions;
    // With the list loaded, the notice is applied directly. Otherwise it waits for the answer, and
    // only the newest one of each order is kept, since it replaces the earlier ones in full.
    return changed(
      state,
      'subscriptions',
      sections
        ? { sections: withSection(sections, section) }
        : { notified: [...notified.filter(({ order }) => order !== section.order), section] },
    );
  }),

  on(Copy.loadFavoritesRating, (state, { favoritesOnly }) =>
    changed(state, 'rating', { ...loading, favoritesOnly }),
  ),
  on(Copy.updateRatingSorting, (state, { sort }) => changed(state, 'rating', { sort })),
  on(Copy.updateRatingFiltering, (state, change) =>
    changed(state, 'rating', { filter: changedChips(state.rating.filter, change) }),
  ),
  on(Copy.clearRatingFiltering, (state) => changed(state, 'rating', { ...loading, filter: undefined })),

  on(Copy.loadTraderDetails, (state) => renewed(state, 'trader', { trader: undefined })),
  on(Copy.addTraderDetails, (state, { info }) => {
    // the page also needs the names in the filter's lists: if these have failed, that error stays
    const change = state.filterConfig ? renewed : changed;
    return change(state, 'trader', { trader: info });
  }),
  on(Copy.renewTraderDetails, (state, { info }) => {
    // The fresh card decides which sections there are. One held under the same name but with
    // another period stays, as the client chose it; with the same period the fresh one is taken
    // for its newer figures.
    const held = state.trader.trader?.sections ?? [];
    const sections = info.sections.map(
      (section) =>
        held.find(({ name, period }) => name === section.name && period !== section.period) ?? section,
    );
    return changed(state, 'trader', { trader: { ...info, sections } });
  }),
  on(Copy.clearTraderDetails, (state) => changed(state, 'trader', { trader: undefined, deals: undefined })),
  on(Copy.loadTraderDeals, (state) => changed(state, 'trader', { deals: undefined })),
  on(Copy.addTraderDeals, (state, { deals }) => renewed(state, 'trader', { deals })),
  on(Copy.toggleTraderFav, (state) => {
    const { trader } = state.trader;
    // The same state object is returned, so nothing that watches it is told of a change.
    if (!trader) return state;
    const traderInfo = { ...trader.traderInfo, isFavorite: !trader.traderInfo.isFavorite };
    return renewed(state, 'trader', { trader: { ...trader, traderInfo } });
  }),

  // a late answer may find another trader's card
  on(Copy.setTraderSection, (state, { traderId, section }) => {
    const { trader } = state.trader;
    if (trader?.traderInfo.traderId !== traderId) return state;
    return renewed(state, 'trader', { trader: { ...trader, sections: replaced(trader.sections, section) } });
  }),
  on(Copy.setProviderSection, (state, { traderId, section }) => {
    const { sections = [] } = state.strategy;
    // The client's own card is the first one that has sections. Its trader must be the one the
    // answer is for, as the account may have changed since the request.
    const holder = sections.find(({ providerCard }) => providerCard?.sections?.length);
    const card = holder?.providerCard;
    if (!holder || card?.ratingItem?.accountId !== traderId) return state;
    // The card is a class instance, and spreading it directly would give a plain object without
    // its prototype. A new one is built from a copy of its fields, and then the changed sections
    // are set on it; the section around it is rebuilt in the same way.
    const providerCard = Object.assign(new ProviderCard({ ...card.backingObject }), {
      sections: replaced(card.sections ?? [], section),
    });
    return renewed(state, 'strategy', {
      sections: sections.with(
        sections.indexOf(holder),
        Object.assign(new CopyTradeSection({ ...holder.backingObject }), { providerCard }),
      ),
    });
  }),

  on(Copy.initTraderState, (state, { traderId }) =>
    changed(state, 'trader', { state: freshState(traderId) }),
  ),
  on(Copy.setTraderSegment, (state, { segment }) =>
    changed(state, 'trader', { state: { ...state.trader.state, selectedSegment: segment } }),
  ),
  on(Copy.setDealFilter, (state, { filter }) => {
    // Filters are kept by segment: a choice made on "copy-history" leaves the one on
    // "trade-history" alone, and both are there when the client switches back.
    const held = state.trader.state;
    return changed(state, 'trader', {
      state: { ...held, filters: { ...held.filters, [held.selectedSegment]: filter } },
    });
  }),
);

/** A list of traders that has become empty goes. */
function withSection(
  sections: readonly CopyTradeSection[],
  section: CopyTradeSection,
): readonly CopyTradeSection[] {
  // Only a section with a rating counts as a list of traders; one without a rating is kept even
  // though it has no items.
  if (section.rating && !section.rating.items?.length)
    return sections.filter(({ order }) => order !== section.order);
  const at = sections.findIndex(({ order }) => order === section.order);
  // A section with a new order goes to the end. The test for -1 is needed because `with` counts
  // negative indexes from the end and would replace the last section.
  return at < 0 ? [...sections, section] : sections.with(at, section);
}

/**
 * Sections match by name and keep their places; a name that isn't held adds nothing.
 */
const replaced = (sections: readonly ProviderCardSection[], section: ProviderCardSection) =>
  sections.map((held) => (held.name === section.name ? section : held));
