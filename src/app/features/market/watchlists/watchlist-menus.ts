import type { CommonIcons } from '@core/common-icons';
import { WatchlistDuration } from '@sdk/instruments/watchlist';
import { type SystemWatchlistVariant, UserWatchlistSort } from '@store/watchlists/lists';
import type { ModalListItem } from '@ui/modal/modal-list-item';

/** In the order of the menu, with the end of their text's key and the letters of their icon. */
const timeframes = [
  [WatchlistDuration.Day, 'daily', '1D'],
  [WatchlistDuration.H2, '2h', '2h'],
  [WatchlistDuration.Min30, '30min', '30m'],
  [WatchlistDuration.Min5, '5min', '5m'],
] as const;

export const timeframeMark = (timeframe: WatchlistDuration): string =>
  (timeframes.find(([one]) => one === timeframe) ?? timeframes[0])[2];

export const timeframeIcon = (icons: CommonIcons, timeframe: WatchlistDuration): string =>
  icons[`wl-tm-${timeframe}`] ?? icons['wl-tm-1'];

/** The values are ids of lists. */
export const buildTimeframeMenuItems = (
  icons: CommonIcons,
  variants: readonly SystemWatchlistVariant[],
): ModalListItem<string>[] =>
  timeframes.flatMap(([timeframe, name]) =>
    variants
      .filter(({ tf }) => tf === timeframe)
      .map(({ wlid }) => ({
        value: wlid,
        primaryIcon: { src: timeframeIcon(icons, timeframe) },
        text: { label: `watchlist.popup.tf.${name}` },
      })),
  );

/** A number is the sort that a pick asks for. */
export function buildWatchlistMenuItems(
  icons: CommonIcons,
  currentSort: number,
): ModalListItem<'edit' | number>[] {
  const isAscending = currentSort === UserWatchlistSort.SYMBOL;
  return [
    { value: 'edit', primaryIcon: { src: icons.edit }, text: { label: 'watchlist.popup.edit' } },
    {
      value: isAscending ? -UserWatchlistSort.SYMBOL : UserWatchlistSort.SYMBOL,
      primaryIcon: { src: icons.asc, class: isAscending ? '-scale-y-100' : '' },
      text: { label: 'watchlist.popup.sort.name' },
    },
  ];
}
