/*
 * Checks how a server's card becomes the alerts and buttons of a trader's page, and how the
 * reducer merges later answers into that page. No store or effects take part: each state test
 * folds a list of actions through the reducer, starting from the state after a reset. The order of
 * the actions in a list is therefore the order in which they would arrive.
 */
import { describe, expect, it } from 'vitest';
import { createFromNumber } from '@core/codec/decimals';
import { fill } from '@core/codec/record';
import { CopyTradeSection, RatingItem } from '@sdk/arrangement/copy-trade-sections';
import {
  InvestorInfo,
  ProviderCard,
  ProviderCardResponse,
  ProviderCardSection,
} from '@sdk/arrangement/provider-card';
import { CopyTradeStatus } from '@sdk/trading/enums';
import * as Copy from './actions';
import { copyReducer } from './reducer';
import { transformTraderCard } from './trader-card';

const { Active, Paused, Unset } = CopyTradeStatus;
const profit = (period: string) => fill(ProviderCardSection, { name: 'profit', period });
/**
 * The card asks for at least 500, which the equities in the table are measured against.
 */
const cardOf = (subscriptionStatus: CopyTradeStatus) =>
  fill(ProviderCard, {
    ratingItem: fill(RatingItem, { accountId: 7 }),
    subscriptionStatus,
    minEquityUsd: createFromNumber(500, 2),
    sections: [profit('all')],
  });

/**
 * Trader 7 is seen from account 1; `flags` come last and so override `canReceiveSignal`.
 */
function detailsOf(status: CopyTradeStatus, equity: number, flags = {}) {
  const investorInfo = fill(InvestorInfo, {
    canReceiveSignal: true,
    equityUsd: createFromNumber(equity, 2),
    ...flags,
  });
  return transformTraderCard(
    7,
    1,
    undefined,
    fill(ProviderCardResponse, { providerCard: cardOf(status), investorInfo }),
  );
}

describe("a trader's card", () => {
  const barred = { canReceiveSignal: false };

  // Equity of exactly 500 is enough and 499.99 is not. A client who already follows the trader
  // isn't warned at 1, a demo account is named as the reason before the group or the funds, and a
  // netting account is stopped even though it can receive signals.
  it.each([
    [Unset, 500, {}, '', 'Subscribe'],
    [Unset, 499.99, {}, 'NotEnoughFunds', 'Blocked'],
    [Active, 1, {}, '', 'Unsubscribe,Pause'],
    [Paused, 1, {}, '', 'Unsubscribe,Unpause'],
    [Unset, 500, barred, 'AccountGroupBlocked', 'Blocked'],
    [Paused, 500, barred, 'AccountGroupBlocked', 'Blocked_Unsubscribe,Blocked_Unpause'],
    [Unset, 1, { ...barred, isDemo: true }, 'DemoAccountBlocked', 'Change_Account'],
    [Unset, 500, { isNetting: true }, 'NettingAccountBlocked', 'Change_Account'],
  ])(
    'with status %d, equity %d and %j warns of "%s" and offers %s',
    (status, equity, flags, alert, buttons) => {
      const { alerts, actions } = detailsOf(status, equity, flags);
      expect([alerts.join(), actions.join()]).toEqual([alert, buttons]);
    },
  );

  it.each([
    [7, 'week'],
    [8, 'all'],
  ])("takes only its own trader's section: one of %d leaves it at %s", (traderId, period) => {
    // The same answer goes to both cards, the trader's page and the client's own strategy, since
    // each has its own check of the trader.
    const answer = { traderId, section: profit('week') };
    const state = [
      Copy.addTraderDetails({ info: detailsOf(Unset, 500) }),
      Copy.addStrategy({ sections: [fill(CopyTradeSection, { order: 1, providerCard: cardOf(Unset) })] }),
      Copy.setTraderSection(answer),
      Copy.setProviderSection(answer),
    ].reduce(copyReducer, copyReducer(undefined, Copy.resetCopyTrading()));
    // The order must still be 1 after the section was rebuilt around a new card, which shows that
    // its other fields were carried over.
    const own = state.strategy.sections?.[0];
    expect(state.trader.trader?.sections[0]?.period).toBe(period);
    expect([own?.order, own?.providerCard?.sections?.[0]?.period]).toEqual([1, period]);
  });

  it('follows a subscription, and keeps the period that the client has chosen', () => {
    // The renewed card comes with the period "all" again; the chosen "week" has to outlast it
    // while the first button turns from Subscribe to Unsubscribe.
    const { trader } = [
      Copy.addTraderDetails({ info: detailsOf(Unset, 500) }),
      Copy.setTraderSection({ traderId: 7, section: profit('week') }),
      Copy.renewTraderDetails({ info: detailsOf(Active, 500) }),
    ].reduce(copyReducer, copyReducer(undefined, Copy.resetCopyTrading())).trader;
    expect([trader?.sections[0]?.period, trader?.actions[0]]).toEqual(['week', 'Unsubscribe']);
  });
});

it('still tells of a refused page when the lists of the filter come after it', () => {
  // The load of the trader ends earlier errors, so the refusal must follow it; the lists of the
  // filter arrive last and must leave the error alone.
  const { error } = [
    Copy.loadFilterFields(),
    Copy.loadTraderDetails({ traderId: 7 }),
    Copy.copyError({ error: 'refused' }),
    Copy.addFilterFields({ periods: new Map(), fields: new Map() }),
  ].reduce(copyReducer, copyReducer(undefined, Copy.resetCopyTrading()));
  expect(error).toBe('refused');
});
