import { type Page, expect } from '@playwright/test';
import { type Backing, BackingFields } from '@core/codec/backing';
import { MessageType } from '@core/network/decoded-message';
import { decodeFrame } from '@core/network/frame-decoder';
import { CMD_USER_AUTHORIZE } from '@core/network/message-ids';
import { AggregatorService } from '@sdk/aggregator/aggregator-service';
import { QuoteSubscriptionItem } from '@sdk/aggregator/quotes';
import { requestIn } from './requests';

const QUOTES = AggregatorService.commands.subscribeQuotes.id;
export const briskly = { intervals: [10, 20, 50] };

const newConnection = () => ({
  /** The numbers of the requests that wait for their answers. */
  waiting: new Set<number>(),
  /** Apart from the login. */
  requests: 0,
  commands: new Set<number>(),
  quotes: [] as string[],
});

/** Listens in on the page's newest connection to the trading server. To be called before the page is opened. */
export function watchLine(page: Page) {
  let newest = newConnection();
  let connections = 0;
  page.on('websocket', (socket) => {
    if (socket.url().endsWith('/ntf')) return;
    const line = (newest = newConnection());
    connections++;
    // until the next one is logged in nothing is at rest
    socket.on('close', () => {
      if (newest === line) newest = newConnection();
    });
    socket.on('framesent', ({ payload }) => {
      const request = requestIn(payload);
      if (!request) return;
      line.waiting.add(request.r);
      if (request.m !== CMD_USER_AUTHORIZE) {
        line.requests++;
        line.commands.add(request.m);
      }
      if (request.m === QUOTES) line.quotes = symbolsOf(request.f);
    });
    socket.on('framereceived', ({ payload }) => {
      if (typeof payload === 'string') return;
      decodeFrame(payload, ({ messageType, requestId }) => {
        if (messageType === MessageType.Response) line.waiting.delete(requestId);
      });
    });
  });

  /** Logged in, and every request is answered without the page asking for more. */
  async function isAtRest() {
    const { requests, waiting } = newest;
    if (!requests || waiting.size) return false;
    await page.evaluate(
      () => new Promise((done) => requestAnimationFrame(() => requestAnimationFrame(done))),
    );
    return newest.requests === requests;
  }

  return {
    connections: () => connections,
    /** What the page has asked for, apart from the login. */
    commands: () => newest.commands,
    /** The instruments whose prices the server has been asked to send. */
    heldQuotes: () => newest.quotes,
    rests: () => expect.poll(isAtRest, { ...briskly, message: 'the line comes to rest' }).toBe(true),
  };
}

const symbolsOf = (list: Backing) =>
  (BackingFields.getArray(list, 1) ?? []).map((item) => `${new QuoteSubscriptionItem(item).instrumentName}`);
