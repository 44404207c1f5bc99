import type { CDPSession } from 'playwright-core';
import { watchLine } from '../e2e/support/line';
import { logIn } from '../e2e/support/session';
import type { BenchOptions } from './measure';
import { withPhone } from './phone';

const ROUNDS = 50;
/** What the heap may grow by: caches and the log fill up. One screen that stayed each round would be many times that. */
const HEAP_SLACK = 1.1;
/** Of the kinds in a heap snapshot. The rest is the browser's own: above all the code that it compiles as it gets warm. */
const APP_DATA = /object$|closure|string|array|regexp|number/;

/** What is tapped, and what then shows that the screen is there. */
const round: [tap: string, shows: string][] = [
  ['kx-menu-toolbar :text("Portfolio")', 'kx-deal-item'],
  ['ion-segment-button:has-text("Orders")', 'kx-order-item'],
  ['ion-segment-button:has-text("History")', 'kx-history-item'],
  ['kx-menu-toolbar :text("Copy")', 'kx-copy-widget-rating canvas'],
  ['kx-menu-toolbar :text("More")', 'kx-hub-section-base'],
  ['kx-hub-main :text("Watchlists")', 'kx-watchlist-item'],
  ['kx-menu-toolbar :text("Home")', 'kx-line-chart canvas'],
];

interface HeapSnapshot {
  snapshot: { meta: { node_fields: string[]; node_types: [kinds: string[]] } };
  /** Those fields of each node, one after the other. */
  nodes: number[];
}

/** In kilobytes. A snapshot collects the garbage first. */
async function heapSize(session: CDPSession): Promise<number> {
  let text = '';
  const append = ({ chunk }: { chunk: string }) => (text += chunk);
  session.on('HeapProfiler.addHeapSnapshotChunk', append);
  await session.send('HeapProfiler.takeHeapSnapshot');
  session.off('HeapProfiler.addHeapSnapshotChunk', append);

  const { snapshot, nodes } = JSON.parse(text) as HeapSnapshot;
  const fields = snapshot.meta.node_fields;
  const counts = snapshot.meta.node_types[0].map((kind) => APP_DATA.test(kind));
  const [kind, size] = [fields.indexOf('type'), fields.indexOf('self_size')];
  let bytes = 0;
  for (let at = 0; at < nodes.length; at += fields.length)
    if (counts[nodes[at + kind]!]) bytes += nodes[at + size]!;
  return Math.round(bytes / 1000);
}

/** What is left behind by a client who goes through all tabs again and again. */
export const run = ({ smoke }: BenchOptions) =>
  withPhone(async ({ page, session }) => {
    const line = watchLine(page);
    const goRound = async (times: number) => {
      for (let done = 0; done < times; done++) {
        for (const [tap, shows] of round) {
          await page.locator(tap).last().tap();
          await page.locator(shows).first().waitFor();
        }
      }
      await line.rests();
      // the small charts are drawn as they come into view
      await page.waitForTimeout(smoke ? 0 : 1000);
      const heap = await heapSize(session);
      const { nodes, jsEventListeners } = await session.send('Memory.getDOMCounters');
      return { heap, nodes, listeners: jsEventListeners, quotes: line.heldQuotes().length };
    };

    await logIn(page);
    const rounds = smoke ? 2 : ROUNDS;
    const first = await goRound(1);
    const halfway = await goRound(rounds / 2 - 1);
    const last = await goRound(rounds / 2);
    console.log(`  after the first round and after ${rounds}:`);
    console.log(
      `  heap ${first.heap} and ${last.heap} kB (${halfway.heap} halfway), page nodes ${first.nodes} and ${last.nodes}`,
    );
    console.log(
      `  listeners ${first.listeners} and ${last.listeners}, held quotes ${first.quotes} and ${last.quotes}`,
    );
    if (smoke) return;
    if (
      last.heap > first.heap * HEAP_SLACK ||
      last.listeners > first.listeners ||
      last.quotes !== first.quotes
    )
      throw new Error('The tabs leave something behind');
  });
