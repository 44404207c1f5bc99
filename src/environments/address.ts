import { environment } from './environment';

/** The address of a configured host, which is kept without a scheme. */
export function address(protocol: 'ws' | 'http', host: string): string {
  return `${protocol}${environment.encrypted ? 's' : ''}://${host}`;
}

/** Whether a socket can be opened to what a server or the storage calls a host. */
export function isHost(host: string | null | undefined): host is string {
  try {
    return !!host && !new URL(address('ws', host)).href.includes('#');
  } catch {
    return false;
  }
}
