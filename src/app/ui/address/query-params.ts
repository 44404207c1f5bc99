import { Injectable } from '@angular/core';

export const QueryParamKeys = { LK_MODE: 'lkMode' } as const;

/** Which advertisement a client came from. */
export const UtmParamKeys = {
  UTM_SOURCE: 'utm_source',
  UTM_MEDIUM: 'utm_medium',
  UTM_CAMPAIGN: 'utm_campaign',
} as const;

/** Query parameters that the page was opened with and that outlive its first address. */
@Injectable({ providedIn: 'root' })
export class QueryParamStore {
  private readonly values = new Map<string, string | null | undefined>();

  get(key: string): string | null | undefined {
    return this.values.get(key);
  }

  set(key: string, value: string | null | undefined): void {
    this.values.set(key, value);
  }
}
