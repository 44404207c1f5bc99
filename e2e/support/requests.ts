import type { Page, WebSocket } from '@playwright/test';
import type { Backing } from '@core/codec/backing';

export interface SentRequest {
  /** The command. */
  readonly m: number;
  /** Under this number the page waits for the answer. */
  readonly r: number;
  readonly f: Backing;
}

/** The request in a frame that the page has sent, if there is one. */
export function requestIn(frame: string | Buffer): SentRequest | undefined {
  const { m, p } = JSON.parse(String(frame).trim() || '{}') as { m?: string; p?: SentRequest };
  return m === 'Request' ? p : undefined;
}

/** Hears each request that the page sends to the trading server from now on. To be called before the page is opened. */
export function hearRequests(page: Page, hear: (request: SentRequest, line: WebSocket) => void) {
  page.on('websocket', (line) =>
    line.on('framesent', ({ payload }) => {
      const request = requestIn(payload);
      if (request) hear(request, line);
    }),
  );
}

/** The fields of each request of one command that the page sends from now on. */
export function requestsOf(page: Page, commandId: number): Backing[] {
  const fields: Backing[] = [];
  hearRequests(page, ({ m, f }) => void (m === commandId && fields.push(f)));
  return fields;
}
