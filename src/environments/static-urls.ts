/*
 * Builds the record of web addresses that the app links to, once, as the module loads. A host
 * leads through domainJurisdictions to a code, the code through sites to a company's web site, and
 * byHost hands that site to a function that completes the address. The constants are worked out
 * from top to bottom, so what byHost reads has to stand above staticUrls. The phone projects take
 * their hosts from domainJurisdictions too.
 */
import type { StaticUrls } from '@core/static-urls';
import { address } from './address';
import { environment } from './environment';

const site = 'https://www.orvexa.example';
const worldSites = { orvexa: 'https://www.orvexa-world.example', trevamor: 'https://www.trevamor.example' };
const cypriotSite = 'https://www.orvexa.example/cy';
/**
 * A table key, a list entry and a plain value below share this constant, so a new name reaches all
 * three.
 */
const trevamorHost = 'app.trevamor.example';

/** The jurisdiction of the company behind each web host. */
export const domainJurisdictions: Readonly<Record<string, string>> = {
  'app.orvexa-asia.example': 'LA',
  'app.orvexa-east.example': 'BY',
  'app.orvexa-world.example': 'BZ',
  'trade.orvexa-world.example': 'BZ',
  [trevamorHost]: 'BZ',
  'app.orvexa.example': 'CY',
  'app.orvexa-balkans.example': 'BA',
  'app.orvexa-islands.example': 'SC',
};

/**
 * Keyed by the codes of domainJurisdictions; byHost takes DEFAULT for a code without an entry. A
 * code has one site here, so trevamorHost, being BZ, gets worldSites.orvexa from byHost, and
 * multiDomain is what ties it to worldSites.trevamor.
 */
const sites: StaticUrls['vexoDomainURL'] = {
  DEFAULT: site,
  LA: 'https://www.orvexa-asia.example',
  BY: 'https://www.orvexa-east.example',
  BZ: worldSites.orvexa,
  CY: cypriotSite,
  BA: 'https://www.orvexa-balkans.example',
  SC: 'https://www.orvexa-islands.example',
};

/** For each web host what the web site of its company gives. */
const byHost = (valueOf: (site: string) => string) => ({
  ...Object.fromEntries(
    Object.entries(domainJurisdictions).map(([host, code]) => [host, valueOf(sites[code] ?? sites.DEFAULT)]),
  ),
  DEFAULT: valueOf(sites.DEFAULT),
});

/**
 * The configured host has no scheme: address puts https before it when encrypted is true, and http
 * otherwise.
 */
const files = address('http', environment.openApi.url);

/**
 * Values that begin with a slash name no site, unlike those built from site, sites or files.
 */
export const staticUrls: StaticUrls = {
  vexoDomainURL: sites,
  multiDomain: {
    BZ: {
      [worldSites.orvexa]: ['app.orvexa-world.example', 'trade.orvexa-world.example'],
      [worldSites.trevamor]: [trevamorHost],
    },
  },
  clientAgreementDomain: { SC: worldSites.orvexa },
  companyNewsURL: { DEFAULT: '/news' },
  companyAboutURL: { DEFAULT: '/about' },
  companyDocsURL: { DEFAULT: '/documents/client-agreement.pdf', BY: '/documents/general-agreement.pdf' },

  termsAgreements: { uae: `${site}/documents/uae/terms.pdf` },
  privacyPolicy: { uae: `${site}/documents/uae/privacy.pdf` },
  subscribeTermsDoc: `${site}/documents/copy-trading-terms.pdf`,
  createRealAccountIskTerm1: {
    DEFAULT: `${site}/documents/savings/terms.pdf`,
    SE: `${site}/documents/savings/terms-se.pdf`,
  },
  createRealAccountIskTerm2: {
    DEFAULT: `${site}/documents/savings/general.pdf`,
    SE: `${site}/documents/savings/general-se.pdf`,
  },
  createRealAccountIskTermBa1: { DEFAULT: `${sites['BA']}/documents/savings/terms.pdf` },
  createRealAccountIskTermBa2: { DEFAULT: `${sites['BA']}/documents/savings/general.pdf` },

  depositURL: '/deposit/',
  transferURL: '/transfer/',
  withdrawURL: '/withdraw/',
  personalInfoURL: '/profile',
  personalSecurityUrl: '/profile/security',
  verificationProfileURL: '/profile/verification',
  remindMeURL: { EUEEA: `${cypriotSite}/remind`, DEFAULT: `${site}/remind` },
  remindMeJurisdiction: byHost((address) => `${address}/remind`),

  orvexaTrevamorCom: trevamorHost,
  cookieNtfJurisdiction: byHost((address) => `${address}/cookies`),
  versionsURL: `${files}/versions`,
  logosURL: `${files}/logos/`,
  lineChatURL: 'https://line.orvexa.example',
  whatsappChatURL: 'https://whatsapp.orvexa.example',
};
