import { updateActiveInstrument } from '@core/state/actions';
import type { InstrumentFeed } from '@core/state/state';
import type { Deal } from '@sdk/trading/deal';

type Traded = Pick<Deal, 'instrument' | 'feedId'>;

export const pairOf = ({ instrument, feedId }: Traded): InstrumentFeed => ({
  symbol: instrument ?? '',
  feedId: feedId ?? -1,
});

/** The action after which chart and ticket show the instrument of this deal or order. */
export const activateInstrumentOf = (traded: Traded) =>
  updateActiveInstrument({ instrumentFeed: pairOf(traded) });
