import { Location } from '@angular/common';
import { DOCUMENT, inject } from '@angular/core';
import { type CanDeactivateFn, Router } from '@angular/router';
import { oneMoreBehind } from '@ui/address/counting-location-strategy';
import { MANDATORY_UPDATE_ID, StaticModalKeys, closesOwnLayer, topModal } from '@ui/modal/top-modal';
import { BROWSER_HISTORY } from '../browser.service';

const isStepBack = () => inject(Router).currentNavigation()?.trigger === 'popstate';

/** Going back closes what lies over the screen; only the next time does it leave the screen. */
export const modalBackGuard: CanDeactivateFn<unknown> = async (_component, _route, { url }) => {
  const page = inject(DOCUMENT);
  const top = topModal(page);
  const location = inject(Location);
  const history = inject(BROWSER_HISTORY);
  if (top?.id === MANDATORY_UPDATE_ID) return true;
  // nobody has asked for it: it waits on the next screen
  if (top && StaticModalKeys.includes(top.id) && !isStepBack()) return true;
  if (top) await top.dismiss();
  else if (!isStepBack() || !closesOwnLayer(page)) return true;
  // the browser has gone back already: the router takes this entry for the screen that stays
  if (location.path() !== url) {
    const address = location.prepareExternalUrl(location.path(true));
    history.pushState(oneMoreBehind(location.getState()), '', address);
  }
  return false;
};

/** The same for a screen whose dialogs lead on by themselves: only a step in the browser's history closes them. */
export const modalHistoryGuard: CanDeactivateFn<unknown> = (...leaving) =>
  !isStepBack() || modalBackGuard(...leaving);
