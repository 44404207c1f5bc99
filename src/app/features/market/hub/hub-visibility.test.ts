/*
 * Tests the visibility rules against the real section table, not a made-up one, so a change to the
 * table can fail here. Most cases start from one plain client and state what a single change of
 * facts adds or removes.
 */
import { AccountType } from '@sdk/accounts/account';
import type { HubItem, HubPermission } from '@store/hub/model';
import { hubSections } from './hub-sections';
import { hubItemVisible, type HubViewer, visibleRecentItems, visibleSections } from './hub-visibility';

const guest: HubViewer = { isGuest: true, isLK2: false, jurisdiction: undefined };
/**
 * The baseline: a demo account, no second personal area, no stored secret, and a jurisdiction that
 * no item asks for.
 */
const client: HubViewer = {
  isGuest: false,
  isLK2: false,
  jurisdiction: 'CY',
  country: 'Germany',
  account: { type: AccountType.AT_DEMO_CFD, tags: null },
};
const real = { account: { type: AccountType.AT_REAL_CFD, tags: null } };

const itemsOf = (viewer: HubViewer) => visibleSections(hubSections, viewer).flatMap(({ items }) => items);
const typesOf = (viewer: HubViewer) => itemsOf(viewer).map(({ itemType }) => itemType);
/**
 * Finds the first item of a type. The assertion holds as long as the tests ask for types that are
 * in the table.
 */
const item = (type: string) =>
  hubSections.flatMap(({ items }) => items).find(({ itemType }) => itemType === type)!;

describe('the hub', () => {
  it('shows a guest three sections', () => {
    expect(
      visibleSections(hubSections, guest).map(({ items }) => items.map(({ itemType }) => itemType)),
    ).toEqual([['portfolio', 'watchlists', 'events'], ['newacc'], ['language']]);
  });

  // Each row gives the changed facts, then the items gained and the items lost, in table order. In
  // the personal area row the stored secret adds no otp item, since that one also requires lk1;
  // transfer stays away for the same reason. Brazil under NZ gains the chat but not copy, which
  // asks for BZ.
  it.each<[string, Partial<HubViewer>, string[], string[]]>([
    ['a real account', real, ['withdraw', 'transfer'], []],
    [
      'the personal area',
      { ...real, isLK2: true, hasOtpSecret: true },
      ['withdraw', 'transactions', 'verification-lk2'],
      ['member-area-lk', 'verification'],
    ],
    ['a stored secret', { hasOtpSecret: true }, ['otp'], []],
    [
      'the tag of advice',
      { account: { type: AccountType.AT_DEMO_CFD, tags: ['vexoadvising_menu'] } },
      ['vexoadvising'],
      [],
    ],
    ['Thailand under BZ', { jurisdiction: 'BZ', country: 'Thailand' }, ['copy', 'linechat'], []],
    ['Brazil under NZ', { jurisdiction: 'NZ', country: 'Brazil' }, ['whatsappchat'], []],
    ['Thailand under another jurisdiction', { country: 'Thailand' }, [], []],
  ])('changes with %s', (_, facts, more, fewer) => {
    const [before, now] = [typesOf(client), typesOf({ ...client, ...facts })];
    expect(now.filter((type) => !before.includes(type))).toEqual(more);
    expect(before.filter((type) => !now.includes(type))).toEqual(fewer);
  });

  it.each([true, false])('marks the verification while a step is open: %s', (hasIncompleteStep) => {
    const marked = itemsOf({ ...client, isLK2: true, hasIncompleteStep }).filter(({ isMarked }) => isMarked);
    expect(marked.map(({ itemType }) => itemType)).toEqual(hasIncompleteStep ? ['verification-lk2'] : []);
  });

  it('shows the recent items to whoever passes their check today', () => {
    // The livechat item is a copy of events, which anyone may see, so its absence from the result
    // is due to its type and not to a permission.
    const recent: HubItem[] = [item('withdraw'), { ...item('events'), itemType: 'livechat' }, item('events')];
    expect(visibleRecentItems(recent, client)).toEqual([item('events')]);
    expect(visibleRecentItems(recent, { ...client, ...real })).toEqual([item('withdraw'), item('events')]);
  });

  // A known kind with an unknown value must throw, whereas an unknown kind is let through.
  it.each(['auth', 'account'])('fails on an unknown value of "%s"', (kind) => {
    const permissions = [{ kind, value: 'other' } as HubPermission];
    expect(() => hubItemVisible({ ...item('events'), permissions }, client)).toThrow(
      `Incorrect ${kind} type at json config`,
    );
  });
});
