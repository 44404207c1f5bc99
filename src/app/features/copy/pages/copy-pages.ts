/*
 * Describes each copy trading page as data under its path: which selector gives its sections,
 * which action loads them, which actions empty them and what to show when there are none. The page
 * component looks up its entry by path, and the shell makes its segments from the keys, so a new
 * entry also adds a segment at its place in the map.
 */
import type { Action } from '@ngrx/store';
import { AppRoutes } from '@core/app-routes';
import { ArrangementType } from '@sdk/arrangement/arrangement-type';
import * as Copy from '@store/copy/actions';
import {
  selectRatingSections,
  selectStrategySections,
  selectSubscriptionSections,
  selectTopSections,
} from '@store/copy/selectors';

export interface CopyPage {
  origin: ArrangementType;
  sections: typeof selectTopSections;
  /**
   * Builds a new action for the account at each call, unlike clear, whose actions are made once
   * and dispatched again at each pause.
   */
  load: (request: { accountId: number }) => Action;
  /** When the app goes to the background. */
  clear: readonly Action[];
  /**
   * Without it the page wraps its sections in a one-item array, so an empty list reaches the list
   * state as [[]], which has a row, and not as [].
   */
  empty?: { icon: 'empty_box' | 'empty_folder'; text: string; secondaryText?: string };
}

const nothingFound = { icon: 'empty_box', text: 'instruments.search.boxEmpty' } as const;

/** By their paths, in the order of the segment bar. */
export const copyPages = new Map<string, CopyPage>([
  [
    AppRoutes.COPY_TOP,
    {
      origin: ArrangementType.Top,
      sections: selectTopSections,
      load: Copy.loadTop,
      clear: [Copy.clearTop()],
    },
  ],
  [
    AppRoutes.COPY_RATING,
    {
      origin: ArrangementType.Rating,
      sections: selectRatingSections,
      load: Copy.loadRating,
      clear: [Copy.clearRating(), Copy.clearTraderDetails()],
      empty: { ...nothingFound, secondaryText: 'instruments.search.noResults' },
    },
  ],
  [
    AppRoutes.COPY_SUBSCRIPTIONS,
    {
      origin: ArrangementType.Subscriptions,
      sections: selectSubscriptionSections,
      load: Copy.loadSubscriptions,
      clear: [Copy.clearSubscriptions()],
      empty: {
        icon: 'empty_folder',
        text: 'tandix.subscription.empty.header',
        secondaryText: 'tandix.subscription.empty.subheader',
      },
    },
  ],
  [
    AppRoutes.COPY_MYSTRATEGY,
    {
      origin: ArrangementType.MyStrategy,
      sections: selectStrategySections,
      load: Copy.loadStrategy,
      clear: [Copy.clearStrategy()],
      empty: nothingFound,
    },
  ],
]);
