/** The three parts of a key in the cache that a terminal shares with the engine. */
export class StructKey {
  constructor(
    private key1 = '',
    private key2 = '',
    private key3 = '',
  ) {}

  /** The same place for one symbol or order. */
  derive(key3 = this.key3): StructKey {
    return new StructKey(this.key1, this.key2, key3);
  }

  getKey1 = () => this.key1;
  getKey2 = () => this.key2;
  getKey3 = () => this.key3;
  setKey1 = (key: string) => void (this.key1 = key);
  setKey2 = (key: string) => void (this.key2 = key);
  setKey3 = (key: string) => void (this.key3 = key);
}

/** The places that a terminal fills; without one the engine has no shared cache. */
const places = `version widgetType chartSymbol SESSION_INFORMATION/HTTP SESSION_INFORMATION/CONNECTION Account
  OnLogin Accounts CAPTCHA_MODE SESSION_INFORMATION/USER SESSION_INFORMATION/GUEST SESSION_INFORMATION/SERVER
  CHOSEN_NAMESPACE/NAMESPACE SESSION_INFORMATION/NAMESPACE ActivePositions ActiveOrders ActiveDeals Templates
  INSTRUMENT_COST_MARGIN_INFO Currencies Permissions Conversions LastConversions/namesandbid Instruments
  Instruments/Feeds Instruments/Datasources Instruments/Rules QuotesBidAsk QuotesVolume WATCHLIST/STATEID
  WATCHLIST UPDATE_WATCHLIST_SYMBOL StockQuotes Metausers MetauserPerfomance Broadcasts BroadcastsRatings Ideas
  IdeaComments TradingAccountStatistics TradingConversionTimeExecuted MARKET_MOVIERS/GAINERS
  MARKET_MOVIERS/LOOSERS CONNECTION_STATE BROWSER_FOCUS JURISDICTION TILE_MAXIMIZE_MODE NAMESPACE_MAP
  TRADEBOARD_VOLUME MARKET_DEPTH_UPDATE INSTRUMENT_ALL_GROUPS ACCOUNTS/EXTERNAL./ALL UserIpKey`;

let keys: ReadonlyMap<string, StructKey> | undefined;

/** All keys, by their parts joined with "/"; made when first asked for. */
export function sharedCacheKeys(): ReadonlyMap<string, StructKey> {
  return (keys ??= new Map(places.split(/\s+/).map((place) => [place, new StructKey(...place.split('/'))])));
}
