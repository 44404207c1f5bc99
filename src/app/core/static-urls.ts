type WithDefault = Readonly<{ DEFAULT: string; [key: string]: string }>;

/** The company's web addresses: settings of the installation. */
export interface StaticUrls {
  /** Web site, by jurisdiction. */
  vexoDomainURL: WithDefault;
  /** Jurisdictions with several web sites: the web hosts of each site. */
  multiDomain: Readonly<Record<string, Readonly<Record<string, readonly string[]>>>>;
  /** Where the client agreement is served from another site, by jurisdiction. */
  clientAgreementDomain: Readonly<Record<string, string>>;
  /** Paths on the web site, by jurisdiction. */
  companyNewsURL: WithDefault;
  companyAboutURL: WithDefault;
  companyDocsURL: WithDefault;

  /** Legal documents, by company. */
  termsAgreements: Readonly<{ uae: string }>;
  privacyPolicy: Readonly<{ uae: string }>;
  subscribeTermsDoc: string;
  /** Terms of the investment savings account, by upper-case language. */
  createRealAccountIskTerm1: WithDefault;
  createRealAccountIskTerm2: WithDefault;
  createRealAccountIskTermBa1: WithDefault;
  createRealAccountIskTermBa2: WithDefault;

  /** Paths in the member area. */
  depositURL: string;
  transferURL: string;
  withdrawURL: string;
  personalInfoURL: string;
  personalSecurityUrl: string;
  verificationProfileURL: string;
  /** Where a forgotten password is reset: on a phone by the client's country, on the web by the page's host. */
  remindMeURL: Readonly<{ EUEEA: string; DEFAULT: string }>;
  remindMeJurisdiction: WithDefault;

  /** The web host on which guests are not offered Portuguese. */
  orvexaTrevamorCom: string;
  /** What the cookie notice names, by web host. */
  cookieNtfJurisdiction: WithDefault;
  versionsURL: string;
  /** Ends where a picture's name begins. */
  logosURL: string;
  lineChatURL: string;
  whatsappChatURL: string;
}
