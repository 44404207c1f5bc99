/*
 * Decides which hub items a viewer sees. Every permission of an item is checked against the facts
 * about the viewer, and all must hold. Sections from the table are filtered item by item and
 * dropped when empty; recent items pass the same check, so having been used once grants nothing.
 */
import { type Account, AccountType } from '@sdk/accounts/account';
import type { HubItem, HubPermission, HubSection } from '@store/hub/model';

/** What decides which items somebody sees. */
export interface HubViewer {
  isGuest: boolean;
  isLK2: boolean;
  jurisdiction: string | undefined;
  /**
   * The optional facts are absent for a guest, and the checks on account, tags and secret then
   * fail.
   */
  account?: Pick<Account, 'type' | 'tags'> | null;
  country?: string | null;
  hasOtpSecret?: boolean;
  hasIncompleteStep?: boolean;
}

const accountTypes = { real: AccountType.AT_REAL_CFD, demo: AccountType.AT_DEMO_CFD };

function holds(permission: HubPermission, viewer: HubViewer): boolean {
  switch (permission.kind) {
    case 'auth':
      if (!['user', 'guest'].includes(permission.value))
        throw new Error('Incorrect auth type at json config');
      // For a guest viewer, 'guest' gives true === true and 'user' gives true === false.
      return viewer.isGuest === (permission.value === 'guest');
    case 'account':
      // Tested first, since an unknown name would look up undefined, which equals the type of a
      // missing account.
      if (!(permission.value in accountTypes)) throw new Error('Incorrect account type at json config');
      return viewer.account?.type === accountTypes[permission.value];
    case 'jurisdictions':
      return permission.value.includes(viewer.jurisdiction ?? '');
    case 'countries':
      return permission.value.includes(viewer.country ?? '');
    case 'otp':
      return !!viewer.hasOtpSecret;
    case 'vexoadvising':
      return !!viewer.account?.tags?.includes('vexoadvising_menu');
    case 'lk':
      return permission.value === (viewer.isLK2 ? '2' : '1');
    default:
      // a stored item may come from another version of the app
      return true;
  }
}

/**
 * No permissions means visible. The check stops at the first that fails, so a bad value after it
 * goes unnoticed.
 */
export const hubItemVisible = ({ permissions = [] }: HubItem, viewer: HubViewer): boolean =>
  permissions.every((permission) => holds(permission, viewer));

/**
 * The mark goes on a copy, because the table is shared and must stay unmarked.
 */
export const visibleSections = (sections: readonly HubSection[], viewer: HubViewer): HubSection[] =>
  sections
    .map(({ headerKey, items }) => ({
      headerKey,
      items: items
        .filter((item) => hubItemVisible(item, viewer))
        .map((item) =>
          item.itemType === 'verification-lk2' && viewer.hasIncompleteStep
            ? { ...item, isMarked: true }
            : item,
        ),
    }))
    .filter(({ items }) => items.length > 0);

export const visibleRecentItems = (items: readonly HubItem[], viewer: HubViewer): HubItem[] =>
  items.filter((item) => item.itemType !== 'livechat' && hubItemVisible(item, viewer));
