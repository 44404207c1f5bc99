/*
 * Describes the instruments as plain data: each group states the terms its members share, and a
 * text table in it adds one line per instrument. Common terms of stocks and of currency pairs
 * stand in base objects, which a group spreads first and then completes or overrides, so the later
 * key wins. A line of the table can in turn replace the group's tick size and currency. The
 * spreads run once, while the module loads. Symbols are also referred to by their text: the nine
 * that the roster's traders deal in all stand in these tables.
 */
import { InstrumentCategory } from '@sdk/instruments/instrument';
import { schedules, type Schedule } from './schedule';

/** What the instruments of one group have in common. */
export interface Group {
  path: string;
  category: InstrumentCategory;
  /**
   * Given for the stock and ETF groups. Currency pairs, indices, metals, coins, futures and oil
   * leave it out, so a reader has to expect undefined.
   */
  country?: string;
  /**
   * Says nothing of trading hours, which `schedule` holds: the US stock groups name an exchange
   * and still have `always`.
   */
  exchange: string;
  /** Profit and margin currency, unless the instrument is a pair of currencies. */
  currency: string;
  /**
   * The step of a price, for the lines that name none of their own. It has to suit the price:
   * SHIBUSD costs 0.0000732, far less than one tick of its group's 0.01, so its line sets
   * 0.0000001 and the price is 732 ticks.
   */
  tickSize: number;
  contractName: string;
  /**
   * How many units one contract holds, and so a factor in its value: at 56.66 a contract of WTI,
   * 100 barrels, is worth 5666 dollars, and the least order of 0.1 contracts 566.60.
   * usualContracts divides a worth by the price and by this size to get contracts.
   */
  contractSize: number;
  /**
   * usualContracts deals for balance * min(0.025 / volatility, leverage / 2). With the figures
   * given here the volatility decides in every group: for the major pairs it is 5 against 50, and
   * even for coins 0.83 against 1. Coins with a leverage of 1 would be held to half the balance
   * instead.
   */
  leverage: number;
  /** Least and greatest contracts of an order, and their step. */
  contracts: readonly [number, number, number];
  /** Charged at the opening and closing of a deal together, as a part of its value. */
  commission: number;
  /**
   * Matches the step in `contracts`: 0 for steps of 1 or 1000, 1 for 0.1 and 2 for 0.01. Change
   * both together, or the decimals no longer fit the sizes that can be dealt.
   */
  volumeDecimals: number;
  /**
   * The groups share these objects by reference, so one must not be altered for the sake of a
   * single group; give that group another schedule instead.
   */
  schedule: Schedule;
  /** Of one day, as a part of the price. */
  volatility: number;
  /**
   * Required, so a group without any has to say 0, as the currency pairs and oil do.
   */
  growth: number;
  /** Traded in a minute, in whole contracts. */
  volume: number;
  /** Symbol, description, price of late 2026, and the tick size and currency where they differ. */
  instruments: string;
}

/**
 * Path, exchange, currency and instruments are not among these terms, so the type Group makes each
 * group state its own. `as const` keeps `contracts` a tuple of three; as a plain number[] it would
 * not fit Group. The commission covers both ends of a deal: 0.0004 of 10,000 dollars is 4 dollars.
 * By usualContracts a balance of 10,000 deals for 10,000 * 0.025 / 0.018, about 13,889 dollars,
 * which at a price of 250 is 55.6 shares before inSteps.
 */
const stocks = {
  category: InstrumentCategory.CATEGORY_STOCK,
  tickSize: 0.01,
  contractName: 'shares',
  contractSize: 1,
  leverage: 5,
  contracts: [1, 10_000, 1],
  commission: 0.0004,
  volumeDecimals: 0,
  schedule: schedules.always,
  volatility: 0.018,
  growth: 0.06,
  volume: 2500,
} as const;

/**
 * Replaces two terms of `stocks` and keeps the rest, so a change there reaches these groups too.
 * The Canadian group is built on `stocks` itself and keeps `always`. The auction group spreads
 * this one and replaces the schedule once more, which works because its key comes after the
 * spread.
 */
const european = { ...stocks, schedule: schedules.exchange, volume: 900 } as const;

/**
 * Leverage, order sizes, volatility and volume differ between the two groups of pairs and are
 * stated in each. With a contract size of 1 a contract is one unit of the first currency: the
 * least order of 1000 in EURUSD is 1000 euros. For a balance of 10,000 dollars usualContracts
 * takes 0.025 / 0.005 = 5 times as much, which at 1.17423 is about 42,581 euros before inSteps.
 * Pairs quoted in yen set a coarser tick of 0.001 in their lines.
 */
const currencyPairs = {
  category: InstrumentCategory.CATEGORY_FOREX,
  exchange: 'Forex',
  currency: '',
  tickSize: 0.00001,
  contractName: '',
  contractSize: 1,
  commission: 0,
  volumeDecimals: 0,
  schedule: schedules.always,
  growth: 0,
} as const;

/**
 * A new instrument goes into the group whose terms it shares; one with another leverage or
 * schedule needs a group of its own. The parts of a line go by position, so a currency needs a
 * tick size before it even when that is the group's own: FRA40 repeats 0.1 to reach EUR, while
 * HK50 stops after its tick size and stays in USD. A description must not contain the separator.
 * Each table starts with a line break, so its first line is empty when split. Suffixes such as .nq
 * and .as keep two listings of one company apart.
 */
export const groups: readonly Group[] = [
  {
    ...stocks,
    path: '/Stocks/US/NASDAQ',
    country: 'USA',
    exchange: 'NASDAQ',
    currency: 'USD',
    instruments: `
TSLA.nq|Tesla, Inc.|342.5
AAPL.nq|Apple Inc.|254.3
MSFT.nq|Microsoft Corporation|512.8
NVDA.nq|NVIDIA Corporation|187.4
AMZN.nq|Amazon.com, Inc.|231.6
GOOG.nq|Alphabet Inc. Class C|298.1
META.nq|Meta Platforms, Inc.|648.9
AVGO.nq|Broadcom Inc.|341.7
COST.nq|Costco Wholesale Corporation|921.3
NFLX.nq|Netflix, Inc.|109.4
AMD.nq|Advanced Micro Devices, Inc.|214.2
ADBE.nq|Adobe Inc.|352.7
PEP.nq|PepsiCo, Inc.|147.9
CSCO.nq|Cisco Systems, Inc.|77.3
TMUS.nq|T-Mobile US, Inc.|209.6
INTC.nq|Intel Corporation|36.2
QCOM.nq|QUALCOMM Incorporated|173.8
TXN.nq|Texas Instruments Incorporated|179.1
INTU.nq|Intuit Inc.|661.4
AMGN.nq|Amgen Inc.|331.2
ISRG.nq|Intuitive Surgical, Inc.|574.5
HON.nq|Honeywell International Inc.|196.3
BKNG.nq|Booking Holdings Inc.|5412
AMAT.nq|Applied Materials, Inc.|263.9
VRTX.nq|Vertex Pharmaceuticals Incorporated|452.6
ADP.nq|Automatic Data Processing, Inc.|258.8
PANW.nq|Palo Alto Networks, Inc.|186.9
SBUX.nq|Starbucks Corporation|85.4
GILD.nq|Gilead Sciences, Inc.|123.7
MU.nq|Micron Technology, Inc.|276.6
LRCX.nq|Lam Research Corporation|171.3
MELI.nq|MercadoLibre, Inc.|2013
PYPL.nq|PayPal Holdings, Inc.|60.2
MAR.nq|Marriott International, Inc. Class A|308.5
CRWD.nq|CrowdStrike Holdings, Inc. Class A|481.1
ABNB.nq|Airbnb, Inc. Class A|136.2
FTNT.nq|Fortinet, Inc.|81.7
DASH.nq|DoorDash, Inc. Class A|229.9
WDAY.nq|Workday, Inc. Class A|214.8
MRNA.nq|Moderna, Inc.|31.4
ZM.nq|Zoom Communications, Inc. Class A|86.1
ROKU.nq|Roku, Inc. Class A|109.3
LCID.nq|Lucid Group, Inc.|1.17
NEWCO.nq|Newly Listed Company, Inc.|25
EXTL.nq|External Liquidity Holdings|48.5
RULE.nq|Unruled Industries, Inc.|31.9
HALT.nq|Halted Trading Corporation|7.7
PLTR.nq|Palantir Technologies Inc. Class A|188.7
ASML.nq|ASML Holding N.V. New York Registry Shares|1057
MRVL.nq|Marvell Technology, Inc.|86.4
KLAC.nq|KLA Corporation|1258
SNPS.nq|Synopsys, Inc.|471.2
CDNS.nq|Cadence Design Systems, Inc.|318.4
REGN.nq|Regeneron Pharmaceuticals, Inc.|777.4
CTAS.nq|Cintas Corporation|190.6
ORLY.nq|O'Reilly Automotive, Inc.|92.4
MDLZ.nq|Mondelez International, Inc. Class A|54.5
ADSK.nq|Autodesk, Inc.|298.7
PAYX.nq|Paychex, Inc.|113.2
ROST.nq|Ross Stores, Inc.|181.9
TEAM.nq|Atlassian Corporation Class A|161.3
DDOG.nq|Datadog, Inc. Class A|139.8
KDP.nq|Keurig Dr Pepper Inc.|28.2
EBAY.nq|eBay Inc.|84.7
LULU.nq|lululemon athletica inc.|210.5
BIDU.nq|Baidu, Inc. Sponsored American Depositary Receipts Class A|123.4
JD.nq|JD.com, Inc. Sponsored American Depositary Receipts Class A|29.1`,
  },
  {
    ...stocks,
    path: '/Stocks/US/NYSE',
    country: 'USA',
    exchange: 'NYSE',
    currency: 'USD',
    instruments: `
BRK.B|Berkshire Hathaway Inc. Class B|498.3
A&B|Alexander & Baldwin, Inc.|20.7
JPM.ny|JPMorgan Chase & Co.|322.4
V.ny|Visa Inc.|352.1
LLY.ny|Eli Lilly and Company|1062
XOM.ny|Exxon Mobil Corporation|119.4
JNJ.ny|Johnson & Johnson|206.8
WMT.ny|Walmart Inc.|111.6
MA.ny|Mastercard Incorporated|571.3
PG.ny|The Procter & Gamble Company|144.2
ORCL.ny|Oracle Corporation|197.7
HD.ny|The Home Depot, Inc.|346.1
BAC.ny|Bank of America Corporation|55.3
KO.ny|The Coca-Cola Company|69.9
CVX.ny|Chevron Corporation|150.6
ABBV.ny|AbbVie Inc.|228.5
CRM.ny|Salesforce, Inc.|264.9
MRK.ny|Merck & Co., Inc.|105.8
DIS.ny|The Walt Disney Company|113.7
MCD.ny|McDonald's Corporation|311.5
IBM.ny|International Business Machines Corporation|302.2
GE.ny|General Electric Company|317.3
CAT.ny|Caterpillar Inc.|583.4
NKE.ny|NIKE, Inc. Class B|61.2
PFE.ny|Pfizer Inc.|25.1
VZ.ny|Verizon Communications Inc.|40.4
T.ny|AT&T Inc.|24.6
UBER.ny|Uber Technologies, Inc.|81.9
GS.ny|The Goldman Sachs Group, Inc.|903.6
BA.ny|The Boeing Company|217.1
SHOP.ny|Shopify Inc. Class A Subordinate Voting Shares|165.8
F.ny|Ford Motor Company|13.3
GM.ny|General Motors Company|82.8
MMM.ny|3M Company|162.4
UPS.ny|United Parcel Service, Inc. Class B|101.3
LOW.ny|Lowe's Companies, Inc.|243.4
SPOT.ny|Spotify Technology S.A.|581.2
SNAP.ny|Snap Inc. Class A|8.1
GME.ny|GameStop Corp.|20.8
TSM.ny|Taiwan Semiconductor Manufacturing Company Limited Sponsored American Depositary Receipts|299.9`,
  },
  {
    ...european,
    path: '/Stocks/Europe/Germany',
    country: 'Germany',
    exchange: 'XETRA',
    currency: 'EUR',
    instruments: `
SAP.de|SAP SE|207.4
SIE.de|Siemens Aktiengesellschaft|238.1
ALV.de|Allianz SE|389.2
DTE.de|Deutsche Telekom AG|27.6
MUV2.de|Münchener Rückversicherungs-Gesellschaft Aktiengesellschaft in München|558.4
BAS.de|BASF SE|44.2
BMW.de|Bayerische Motoren Werke Aktiengesellschaft|93.8
MBG.de|Mercedes-Benz Group AG|60.1
VOW3.de|Volkswagen AG Preference Shares|105.5
ADS.de|adidas AG|168.3
IFX.de|Infineon Technologies AG|37.8
DBK.de|Deutsche Bank Aktiengesellschaft|33.2
RHM.de|Rheinmetall AG|1563|0.5`,
  },
  {
    ...european,
    path: '/Stocks/Europe/France',
    country: 'France',
    exchange: 'Euronext Paris',
    currency: 'EUR',
    instruments: `
MC.pa|LVMH Moët Hennessy - Louis Vuitton, Société Européenne|634.5|0.1
OR.pa|L'Oréal S.A.|366.9|0.05
TTE.pa|TotalEnergies SE|55.7
SAN.pa|Sanofi|82.4
AIR.pa|Airbus SE|197.3
BNP.pa|BNP Paribas SA|80.9`,
  },
  {
    ...european,
    path: '/Stocks/Europe/UK',
    country: 'UK',
    exchange: 'LSE',
    currency: 'GBP',
    instruments: `
SHEL.uk|Shell plc|27.1|0.005
AZN.uk|AstraZeneca PLC|137.2
HSBA.uk|HSBC Holdings plc|11.6|0.001
BP.uk|BP p.l.c.|4.31|0.0005
VOD.uk|Vodafone Group Public Limited Company|0.981|0.0002`,
  },
  {
    ...european,
    path: '/Stocks/Europe/Netherlands',
    country: 'Netherlands',
    exchange: 'Euronext Amsterdam',
    currency: 'EUR',
    instruments: `
ASML.as|ASML Holding N.V.|906.3|0.1
INGA.as|ING Groep N.V.|23.9|0.002`,
  },
  {
    ...stocks,
    path: '/Stocks/Canada',
    country: 'Canada',
    exchange: 'TSX',
    currency: 'CAD',
    instruments: `
RY.to|Royal Bank of Canada|233.6
ENB.to|Enbridge Inc.|65.4
CNR.to|Canadian National Railway Company|137.2`,
  },
  {
    ...european,
    path: '/Stocks/Europe/Switzerland',
    country: 'Switzerland',
    exchange: 'SIX',
    currency: 'CHF',
    instruments: `
NESN.ch|Nestlé S.A.|79.2
NOVN.ch|Novartis AG|108.7
ROG.ch|Roche Holding AG|329.5|0.1`,
  },
  {
    ...european,
    path: '/Stocks/Europe/Auction',
    country: 'Austria',
    exchange: 'Vienna Auction',
    currency: 'EUR',
    schedule: schedules.auction,
    instruments: `
AUCT.at|Monday Auction Certificate|12.4`,
  },
  {
    ...currencyPairs,
    path: '/Forex/Majors',
    leverage: 100,
    contracts: [1000, 5_000_000, 1000],
    volatility: 0.005,
    volume: 90,
    instruments: `
EURUSD|Euro vs US Dollar|1.17423
GBPUSD|Pound Sterling vs US Dollar|1.34187
USDJPY|US Dollar vs Japanese Yen|156.214|0.001
USDCHF|US Dollar vs Swiss Franc|0.79218
AUDUSD|Australian Dollar vs US Dollar|0.66341
USDCAD|US Dollar vs Canadian Dollar|1.37562
NZDUSD|New Zealand Dollar vs US Dollar|0.57894
EURGBP|Euro vs Pound Sterling|0.87508
EURJPY|Euro vs Japanese Yen|183.431|0.001
GBPJPY|Pound Sterling vs Japanese Yen|209.618|0.001
EURCHF|Euro vs Swiss Franc|0.93021
AUDJPY|Australian Dollar vs Japanese Yen|103.635|0.001
EURAUD|Euro vs Australian Dollar|1.76998
EURCAD|Euro vs Canadian Dollar|1.61530`,
  },
  {
    ...currencyPairs,
    path: '/Forex/Others',
    leverage: 20,
    contracts: [1000, 1_000_000, 1000],
    volatility: 0.007,
    volume: 40,
    instruments: `
USDNOK|US Dollar vs Norwegian Krone|10.13254
USDSEK|US Dollar vs Swedish Krona|9.24178
USDDKK|US Dollar vs Danish Krone|6.36107
USDPLN|US Dollar vs Polish Zloty|3.59426
USDCZK|US Dollar vs Czech Koruna|20.7314|0.0001
USDHUF|US Dollar vs Hungarian Forint|329.41|0.01
USDZAR|US Dollar vs South African Rand|16.78231
USDMXN|US Dollar vs Mexican Peso|18.02145
USDSGD|US Dollar vs Singapore Dollar|1.29037
USDTHB|US Dollar vs Thai Baht|31.42|0.01
USDBRL|US Dollar vs Brazilian Real|5.4872|0.0001
EURNOK|Euro vs Norwegian Krone|11.89791
EURSEK|Euro vs Swedish Krona|10.85198`,
  },
  {
    path: '/Indices/World',
    category: InstrumentCategory.CATEGORY_INDEX,
    exchange: 'Index',
    currency: 'USD',
    tickSize: 0.1,
    contractName: 'contracts',
    contractSize: 1,
    leverage: 50,
    contracts: [0.1, 200, 0.1],
    commission: 0.0001,
    volumeDecimals: 1,
    schedule: schedules.always,
    volatility: 0.01,
    growth: 0.06,
    volume: 300,
    instruments: `
US500|US 500 Index|6834.5
US30|US 30 Index|48130|1
US100|US Tech 100 Index|25346|0.25
US2000|US Small Cap 2000 Index|2529.4
GER40|Germany 40 Index|24288|0.5|EUR
UK100|UK 100 Index|9897|0.1|GBP
FRA40|France 40 Index|8151|0.1|EUR
EU50|Euro 50 Index|5760|0.1|EUR
JP225|Japan 225 Index|50402|1|JPY
HK50|Hong Kong 50 Index|25690|1
AUS200|Australia 200 Index|8621`,
  },
  {
    path: '/Metals/Spot',
    category: InstrumentCategory.CATEGORY_PRECIOUS_METALS,
    exchange: 'Spot',
    currency: 'USD',
    tickSize: 0.01,
    contractName: 'ounces',
    contractSize: 1,
    leverage: 20,
    contracts: [1, 5000, 1],
    commission: 0.0001,
    volumeDecimals: 0,
    schedule: schedules.always,
    volatility: 0.01,
    growth: 0.05,
    volume: 150,
    instruments: `
XAUUSD|Gold|4338.2
XAGUSD|Silver|67.143|0.001
XPTUSD|Platinum|1976.5|0.1
XPDUSD|Palladium|1712.6|0.1`,
  },
  {
    path: '/Crypto/Coins',
    category: InstrumentCategory.CATEGORY_CRYPTO,
    exchange: 'Crypto',
    currency: 'USD',
    tickSize: 0.01,
    contractName: 'coins',
    contractSize: 1,
    leverage: 2,
    contracts: [0.01, 100, 0.01],
    commission: 0.001,
    volumeDecimals: 2,
    schedule: schedules.always,
    volatility: 0.03,
    growth: 0.1,
    volume: 12,
    instruments: `
BTCUSD|Bitcoin|88250
ETHUSD|Ethereum|2978.4
SOLUSD|Solana|126.3
BNBUSD|BNB|853.7|0.1
XRPUSD|XRP|1.8921|0.0001
ADAUSD|Cardano|0.37215|0.00001
DOGEUSD|Dogecoin|0.132041|0.000001
SHIBUSD|Shiba Inu|0.0000732|0.0000001
LTCUSD|Litecoin|77.3
BCHUSD|Bitcoin Cash|588.1
DOTUSD|Polkadot|1.841|0.001
LINKUSD|Chainlink|12.47
LUNAUSD|Terra|0.11083|0.00001`,
  },
  {
    ...stocks,
    path: '/ETF/US',
    category: InstrumentCategory.CATEGORY_ETF,
    country: 'USA',
    exchange: 'NYSE Arca',
    currency: 'USD',
    contractName: 'units',
    leverage: 10,
    volatility: 0.01,
    instruments: `
SPY.ar|SPDR S&P 500 ETF Trust|681.9
QQQ.ar|Invesco QQQ Trust|617.3
VTI.ar|Vanguard Total Stock Market ETF|335.8
GLD.ar|SPDR Gold Shares|399.1
TLT.ar|iShares 20+ Year Treasury Bond ETF|87.6
EEM.ar|iShares MSCI Emerging Markets ETF|54.3
XLF.ar|Financial Select Sector SPDR Fund|55.1
XLE.ar|Energy Select Sector SPDR Fund|44.5
ARKK.ar|ARK Innovation ETF|79.8`,
  },
  {
    path: '/Futures/Commodities',
    category: InstrumentCategory.CATEGORY_FUTURE,
    exchange: 'CME',
    currency: 'USD',
    tickSize: 0.25,
    contractName: 'bushels',
    contractSize: 50,
    leverage: 10,
    contracts: [1, 500, 1],
    commission: 0.0002,
    volumeDecimals: 0,
    schedule: schedules.always,
    volatility: 0.012,
    growth: 0.01,
    volume: 60,
    instruments: `
WHEAT|Wheat Futures|517.5
CORN|Corn Futures|447.25
SOYBEAN|Soybean Futures|1058.75
COFFEE|Coffee C Futures|347.2|0.05
NATGAS|Natural Gas Futures|4.128|0.001`,
  },
  {
    path: '/Energies/Oil',
    category: InstrumentCategory.CATEGORY_OIL,
    exchange: 'ICE',
    currency: 'USD',
    tickSize: 0.01,
    contractName: 'barrels',
    contractSize: 100,
    leverage: 20,
    contracts: [0.1, 100, 0.1],
    commission: 0.0001,
    volumeDecimals: 1,
    schedule: schedules.always,
    volatility: 0.018,
    growth: 0,
    volume: 200,
    instruments: `
BRENT|Brent Crude Oil|60.47
WTI|West Texas Intermediate Crude Oil|56.66`,
  },
];
