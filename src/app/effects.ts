/*
 * Joins the store's effects with those of the features and the shell into one list for
 * registration.
 */
import { Capacitor } from '@capacitor/core';
import * as AdviceNotices from '@features/advice/notice-effects';
import * as WatchlistNotices from '@features/market/watchlists/notice-effects';
import * as TradingNotices from '@features/trading/common/notice-effects';
import * as SessionEndEffects from '@shell/routes/session-end.effects';
import * as MissingPartNotices from '@shell/updates/missing-part.effects';
import * as ServiceWorkerUpdateEffects from '@shell/updates/web-update.effects';
import { effects as storeEffects } from '@store/effects-list';

// the screens that wait for the effects are made of the kit
import '@ui/kit';

/**
 * Built once, when the module loads. On a native platform the service worker's update effects are
 * left out; in a browser they come last.
 */
export const effects = [
  ...storeEffects,
  SessionEndEffects,
  TradingNotices,
  WatchlistNotices,
  AdviceNotices,
  MissingPartNotices,
  ...(Capacitor.isNativePlatform() ? [] : [ServiceWorkerUpdateEffects]),
];
