import * as WatchlistNotices from '@features/market/watchlists/notice-effects';
import * as TradingNotices from '@features/trading/common/notice-effects';
import { effects as storeEffects } from '@store/effects-list';

export const effects = [...storeEffects, TradingNotices, WatchlistNotices];
