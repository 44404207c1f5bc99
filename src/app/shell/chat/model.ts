/** Under which the support knows a client; empty for a guest. */
export function chatUserId(login: string, jurisdiction: string): string {
  const hyphen = login.indexOf('-');
  if (hyphen < 0 || !jurisdiction || login.includes('guest')) return '';
  return `auth-${login.slice(hyphen + 1)}-${jurisdiction.toLowerCase()}`;
}

/** Whether a message comes from the chat's domain or from below it, over a secure line. */
export function isChatOrigin(origin: string, domain: string): boolean {
  const host = /^https:\/\/([^/]+)$/.exec(origin)?.[1];
  return !!host && (host === domain || host.endsWith(`.${domain}`));
}
