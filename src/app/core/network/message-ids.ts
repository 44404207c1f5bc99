// This file imports nothing: the connection needs these ids before any command service exists.

export const CMD_USER_AUTHORIZE = 96;

/**
 * The ids from here down each stand once in SUBSCRIBED_AFTER_LOGIN. The same number is sent to
 * subscribe and comes back as the notification's commandId, by which NetworkManager finds the
 * listeners, so a changed value breaks both directions.
 */
export const NTF_PRICE_CHANGED = 9;
export const NTF_SESSION_TRADING_STARTED = 11;
export const NTF_SESSION_TRADING_ENDED = 12;
export const NTF_QUOTE_BID_ASK = 13;
export const NTF_MARKET_DEPTH_SNAPSHOT = 14;
export const NTF_MARKET_DEPTH_CHANGED = 15;
export const NTF_FEED_UPDATE = 18;
export const NTF_PROTOCOL_VERSION = 44;
export const NTF_USER_CHANGED = 92;
export const NTF_USER_LK_TOKEN_NOT_VALID = 111;
export const NTF_USER_CAPTCHA_MODE_CHANGED = 112;
export const NTF_INSTRUMENT_WATCHLIST_CHANGED = 120;
export const NTF_INSTRUMENT_TOUCHED = 123;
/**
 * From 128 up an id takes two bytes in a frame: 143 arrives as 8F 01, which is 15 + 1 * 128.
 */
export const NTF_CURRENCY_RATE_CHANGED = 143;
/**
 * Goes out ahead of 143 in the conversion request: the order there is that of the list, not of the
 * numbers.
 */
export const NTF_CURRENCY_MARKET_CHANGED = 146;
export const NTF_PREVIOUS_SESSION_INFO_UPDATED = 750;
export const NTF_COPY_TRADE_SECTION_CHANGE = 1448;
export const NTF_ORDER = 2050;
export const NTF_DEAL = 2051;
/**
 * Likewise follows 2752 in the accounts request.
 */
export const NTF_ACCOUNT_STATS = 2052;
export const NTF_ACCOUNT_UPDATED = 2752;

/** What each part of the store subscribes after a login: one request a line, its ids in this order. */
export const SUBSCRIBED_AFTER_LOGIN = {
  common: [NTF_USER_CAPTCHA_MODE_CHANGED],
  orders: [NTF_ORDER],
  accounts: [NTF_ACCOUNT_UPDATED, NTF_ACCOUNT_STATS],
  feeds: [NTF_FEED_UPDATE],
  updates: [NTF_PROTOCOL_VERSION],
  conversion: [NTF_CURRENCY_MARKET_CHANGED, NTF_CURRENCY_RATE_CHANGED],
  copyTrading: [NTF_COPY_TRADE_SECTION_CHANGE],
  instrumentSearch: [NTF_INSTRUMENT_TOUCHED],
  instruments: [NTF_SESSION_TRADING_STARTED, NTF_SESSION_TRADING_ENDED],
  positions: [NTF_DEAL],
  quotes: [
    NTF_QUOTE_BID_ASK,
    NTF_PRICE_CHANGED,
    NTF_PREVIOUS_SESSION_INFO_UPDATED,
    NTF_MARKET_DEPTH_SNAPSHOT,
    NTF_MARKET_DEPTH_CHANGED,
  ],
  user: [NTF_USER_CHANGED, NTF_USER_LK_TOKEN_NOT_VALID],
  watchlists: [NTF_INSTRUMENT_WATCHLIST_CHANGED],
} as const;
