import { fill } from '@core/codec/record';
import type { Deal } from '@sdk/trading/deal';
import { oppositeOf } from '@sdk/trading/enums';
import { Order } from '@sdk/trading/order';

/** The market order that closes a deal as a whole. */
export const buildCloseDealRequest = (deal: Deal): Order =>
  fill(Order, {
    dealId: deal.id,
    instrument: deal.instrument,
    contracts: deal.contracts,
    accountId: deal.accountId,
    feedId: deal.feedId,
    type: 'market',
    direction: oppositeOf(deal.direction),
  });
