import { Injectable, inject } from '@angular/core';
import { STATIC_URLS } from './tokens';

/**
 * The pages of the company that a client has a contract with. A jurisdiction is a code such as "BZ"; the host is the
 * page's own, and absent on a phone.
 */
@Injectable({ providedIn: 'root' })
export class CompanyUrlService {
  private readonly urls = inject(STATIC_URLS);

  getWebsiteUrl(jurisdiction: string, host?: string): string {
    return this.getDomain(jurisdiction, host);
  }

  getCompanyNewsUrl(jurisdiction: string, host?: string): string {
    return this.getDomain(jurisdiction, host) + entry(this.urls.companyNewsURL, jurisdiction);
  }

  getAboutUsUrl(jurisdiction: string, host?: string): string {
    return this.getDomain(jurisdiction, host) + entry(this.urls.companyAboutURL, jurisdiction);
  }

  getClientAgreementUrl(jurisdiction: string, host?: string): string {
    return this.getClientAgreementDomain(jurisdiction, host) + entry(this.urls.companyDocsURL, jurisdiction);
  }

  getClientAgreementDomain(jurisdiction: string, host?: string): string {
    return this.urls.clientAgreementDomain[jurisdiction] ?? this.getDomain(jurisdiction, host);
  }

  getDomain(jurisdiction: string, host?: string): string {
    const domain =
      jurisdiction === 'BZ' && host
        ? this.getMultiDomain(jurisdiction, host)
        : this.getMainDomain(jurisdiction);
    return domain ?? this.urls.vexoDomainURL.DEFAULT;
  }

  getMainDomain(jurisdiction: string): string | undefined {
    return this.urls.vexoDomainURL[jurisdiction];
  }

  getMultiDomain(jurisdiction: string, host: string): string {
    return this.findMultiDomain(this.urls.multiDomain[jurisdiction] ?? {}, host);
  }

  /** The first web site that serves the host. */
  findMultiDomain(sites: Readonly<Record<string, readonly string[]>>, host: string): string {
    const found = Object.keys(sites).find((site) => sites[site]?.includes(host));
    return found ?? this.urls.vexoDomainURL.DEFAULT;
  }
}

const entry = (paths: Readonly<{ DEFAULT: string; [jurisdiction: string]: string }>, jurisdiction: string) =>
  paths[jurisdiction] ?? paths.DEFAULT;
