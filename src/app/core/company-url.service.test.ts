/*
 * Pins down how a page address is made of a domain and a path. The fake STATIC_URLS holds just
 * enough entries to reach each fallback. The nine results are compared as one list, so an expected
 * text belongs to the call at the same position.
 */
import { TestBed } from '@angular/core/testing';
import { CompanyUrlService } from './company-url.service';
import { STATIC_URLS } from './tokens';

it('finds the web site of the client’s own company', () => {
  // "app.one" is listed under both sites; the key order makes "one" win.
  const urls = {
    vexoDomainURL: { DEFAULT: 'any', BZ: 'bz', CY: 'cy' },
    multiDomain: { BZ: { one: ['app.one'], two: ['app.two', 'app.one'] } },
    clientAgreementDomain: { CY: 'documents' },
    companyNewsURL: { DEFAULT: '/news' },
    companyAboutURL: { DEFAULT: '/about', CY: '/us' },
    companyDocsURL: { DEFAULT: '/docs' },
  };
  TestBed.configureTestingModule({ providers: [{ provide: STATIC_URLS, useValue: urls }] });
  const links = TestBed.inject(CompanyUrlService);
  expect([
    links.getWebsiteUrl('BZ'),
    links.getWebsiteUrl('BZ', 'app.two'),
    links.getWebsiteUrl('BZ', 'app.one'),
    links.getWebsiteUrl('BZ', 'elsewhere'),
    links.getWebsiteUrl('XX', 'app.two'),
    links.getAboutUsUrl('CY', 'app.two'),
    links.getClientAgreementUrl('CY'),
    links.getClientAgreementUrl('BZ', 'app.two'),
    links.getCompanyNewsUrl('CY'),
  ]).toEqual(['bz', 'two', 'one', 'any', 'any', 'cy/us', 'documents/docs', 'two/docs', 'cy/news']);
});
