import { environment } from './environment';

/** The address of a configured host, which is kept without a scheme. */
export function address(protocol: 'ws' | 'http', host: string): string {
  return `${protocol}${environment.encrypted ? 's' : ''}://${host}`;
}
