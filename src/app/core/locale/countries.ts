// Country codes are ISO 3166-1 alpha-2.

/** The countries of the market filters, by the name that the server writes in instruments. */
export const marketFilterCountries: Readonly<
  Record<string, { readonly code: string; readonly name: string }>
> = Object.fromEntries(
  Object.entries({
    Australia: 'au',
    Austria: 'at',
    Belgium: 'be',
    Brazil: 'br',
    Denmark: 'dk',
    Finland: 'fi',
    France: 'fr',
    Germany: 'de',
    Ireland: 'ie',
    Italy: 'it',
    Japan: 'jp',
    Netherlands: 'nl',
    Norway: 'no',
    Portugal: 'pt',
    Spain: 'es',
    Sweden: 'se',
    Switzerland: 'ch',
    UK: 'gb',
    USA: 'us',
  }).map(([name, code]) => [name, { code, name }]),
);

/** An area code follows after a hyphen. BV, GS and XK have no code. */
const callingCodes = `
  AD376 AE971 AF93 AG1-268 AI1-264 AL355 AM374 AO244 AR54 AS1-684 AT43 AU61 AW297 AX358-18 AZ994 BA387 BB1-246
  BD880 BE32 BF226 BG359 BH973 BI257 BJ229 BL590 BM1-441 BN673 BO591 BQ599 BR55 BS1-242 BT975 BV BW267 BY375 BZ501
  CA1 CC61 CD243 CF236 CG242 CH41 CI225 CK682 CL56 CM237 CN86 CO57 CR506 CU53 CV238 CW599 CX61 CY357 CZ420 DE49
  DJ253 DK45 DM1-767 DZ213 EC593 EE372 EG20 EH212 ER291 ES34 ET251 FI358 FJ679 FK500 FM691 FO298 FR33 GA241 GB44
  GD1-473 GE995 GF594 GG44-1481 GH233 GI350 GL299 GM220 GN224 GP590 GQ240 GR30 GS GT502 GU1-671 GW245 GY592 HK852
  HN504 HR385 HT509 HU36 ID62 IE353 IL972 IM44-1624 IN91 IO246 IQ964 IR98 IS354 IT39 JE44-1534 JM1-876 JO962 JP81
  KE254 KG996 KH855 KI686 KM269 KN1-869 KP850 KR82 KW965 KY1-345 KZ7 LA856 LB961 LC1-758 LI423 LK94 LR231 LS266
  LT370 LU352 LV371 LY218 MA212 MC377 MD373 ME382 MF590 MG261 MH692 MK389 ML223 MM95 MN976 MO853 MP1-670 MQ596
  MR222 MS1-664 MT356 MU230 MV960 MW265 MX52 MY60 MZ258 NA264 NC687 NE227 NF672 NG234 NI505 NL31 NO47 NP977 NR674
  NU683 NZ64 OM968 PA507 PE51 PF689 PG675 PH63 PK92 PL48 PM508 PN870 PS970 PT351 PW680 PY595 QA974 RE262 RO40
  RS381 RU7 RW250 SA966 SB677 SC248 SD249 SE46 SG65 SH290 SI386 SJ47 SK421 SL232 SM378 SN221 SO252 SR597 SS211
  ST239 SV503 SX599 SY963 SZ268 TC1-649 TD235 TG228 TH66 TJ992 TK690 TL670 TM993 TN216 TO676 TR90 TT1-868 TV688
  TW886 TZ255 UA380 UG256 UM1 US1 UY598 UZ998 VA379 VC1-784 VE58 VG1-284 VI1-340 VN84 VU678 WF681 WS685 XK YE967
  YT262 ZA27 ZM260 ZW263`;

/** By upper-case code, without a plus sign. */
export const countryCallingCodes: Readonly<Record<string, string>> = {
  ...Object.fromEntries(
    callingCodes
      .trim()
      .split(/\s+/)
      .map((entry) => [entry.slice(0, 2), entry.slice(2)]),
  ),
  DO: '1-809 and 1-829',
  HM: ' ',
  PR: '1-787 and 1-939',
};

/** The flags that are not named by the country's code, by calling code, "-" and country code. */
export const countryFlags: Readonly<Record<string, string>> = {
  '47-sj': 'no',
  '290-hl': 'sh-hl',
  '5993-bq': 'bq-se',
  '5994-bq': 'bq-sa',
  '5997-bq': 'bq-bo',
};

/** The European Economic Area, Switzerland and the United Kingdom. */
export enum EuropeanCountry {
  /**
   * Values are lower-case while the keys of `countryCallingCodes` are upper-case, so "at" must
   * become "AT" before it finds "43" there.
   */
  Austria = 'at',
  Belgium = 'be',
  Bulgaria = 'bg',
  Croatia = 'hr',
  /**
   * The country's code; "cs" in the list of app languages is the language.
   */
  CzechRepublic = 'cz',
  Cyprus = 'cy',
  Denmark = 'dk',
  /**
   * Not "et", which is Ethiopia's code in the enum below.
   */
  Estonia = 'ee',
  Finland = 'fi',
  France = 'fr',
  Germany = 'de',
  /**
   * The ISO code; European Union texts write "EL" instead.
   */
  Greece = 'gr',
  Hungary = 'hu',
  Iceland = 'is',
  Ireland = 'ie',
  Italy = 'it',
  Latvia = 'lv',
  Liechtenstein = 'li',
  Lithuania = 'lt',
  Luxembourg = 'lu',
  Malta = 'mt',
  Netherlands = 'nl',
  /**
   * Calling code 47 is shared with "sj", for which `countryFlags` gives this country's flag.
   */
  Norway = 'no',
  Poland = 'pl',
  Portugal = 'pt',
  Romania = 'ro',
  /**
   * Slovakia is "sk" and Slovenia "si"; "sl" is Sierra Leone, in the enum below.
   */
  Slovakia = 'sk',
  Slovenia = 'si',
  Spain = 'es',
  /**
   * "sv" is the language; as a country code it means El Salvador.
   */
  Sweden = 'se',
  Switzerland = 'ch',
  /**
   * Not "uk", which among the app languages stands for Ukrainian.
   */
  UnitedKingdom = 'gb',
}

/** Countries whose clients register by exception. */
export enum RegistrationExceptionCountry {
  /**
   * No code here is also in `EuropeanCountry`, so a country is in one of the two enums at most.
   * The order isn't alphabetical throughout: search by code before adding one, because TypeScript
   * accepts two names with the same value.
   */
  Azerbaijan = 'az',
  Algeria = 'dz',
  Angola = 'ao',
  Armenia = 'am',
  Bangladesh = 'bd',
  Bahrain = 'bh',
  BosniaAndHerzegovina = 'ba',
  Burundi = 'bi',
  Bhutan = 'bt',
  Vatican = 'va',
  EastTimor = 'tl',
  Vietnam = 'vn',
  Gabon = 'ga',
  Gambia = 'gm',
  Georgia = 'ge',
  Djibouti = 'dj',
  Egypt = 'eg',
  Zambia = 'zm',
  Israel = 'il',
  India = 'in',
  CaboVerde = 'cv',
  /**
   * Has calling code 7 in common with Russia, so that number alone doesn't tell the two apart.
   */
  Kazakhstan = 'kz',
  Kenya = 'ke',
  Kyrgyzstan = 'kg',
  China = 'cn',
  Taiwan = 'tw',
  Laos = 'la',
  Lesotho = 'ls',
  Mauritius = 'mu',
  Madagascar = 'mg',
  Malawi = 'mw',
  Maldives = 'mv',
  Mozambique = 'mz',
  /**
   * "md" is Moldova; Madagascar is "mg" and Maldives "mv".
   */
  Moldova = 'md',
  Mongolia = 'mn',
  Namibia = 'na',
  Nepal = 'np',
  /**
   * One letter apart from Nigeria: "ne" here, "ng" there.
   */
  Niger = 'ne',
  Nigeria = 'ng',
  Oman = 'om',
  Russia = 'ru',
  Rwanda = 'rw',
  SaoTomeAndPrincipe = 'st',
  SaudiArabia = 'sa',
  /**
   * The country is now called Eswatini, still with the code "sz".
   */
  Swaziland = 'sz',
  NorthMacedonia = 'mk',
  Seychelles = 'sc',
  /**
   * Not "sr", which is Suriname.
   */
  Serbia = 'rs',
  Singapore = 'sg',
  SierraLeone = 'sl',
  Tajikistan = 'tj',
  Tanzania = 'tz',
  Tunisia = 'tn',
  Turkmenistan = 'tm',
  Turkey = 'tr',
  Uzbekistan = 'uz',
  /**
   * The country is "ua"; the app's language for it is "uk".
   */
  Ukraine = 'ua',
  Philippines = 'ph',
  Montenegro = 'me',
  SriLanka = 'lk',
  Ethiopia = 'et',
  /**
   * Not "sa", which is Saudi Arabia.
   */
  SouthAfrica = 'za',
}
