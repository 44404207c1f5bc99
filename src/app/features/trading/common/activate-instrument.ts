import { updateActiveInstrument } from '@core/state/actions';
import type { Deal } from '@sdk/trading/deal';

/** The action after which chart and ticket show the instrument of this deal or order. */
export const activateInstrumentOf = ({ instrument, feedId }: Pick<Deal, 'instrument' | 'feedId'>) =>
  updateActiveInstrument({ instrumentFeed: { symbol: instrument ?? '', feedId: feedId ?? -1 } });
