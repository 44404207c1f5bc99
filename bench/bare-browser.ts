/*
 * Starts a headless Chromium and talks to it in the DevTools protocol over one web socket.
 * Commands and their answers are paired by a running id through the `waiting` map, so several may
 * be under way at once. A run works in a browser context that it creates and disposes of, while
 * the process and its profile folder last until `close`, after which nothing more can be sent.
 */
import { spawn } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { WebSocket } from 'ws';
import { chromium } from '../e2e/support/chromium';

/**
 * A browser that watches nothing but what it is asked for. A test driver also follows requests and the console, and
 * each of them then makes the engine read the whole script again for a stack trace.
 */
export async function startBareBrowser() {
  const profile = await mkdtemp(join(tmpdir(), 'browser-'));
  const program = spawn(
    chromium(),
    [
      '--headless=new',
      '--no-sandbox',
      '--no-first-run',
      '--remote-debugging-port=0',
      `--user-data-dir=${profile}`,
    ],
    { stdio: ['ignore', 'ignore', 'pipe'] },
  );
  // With port 0 the browser picks a free port itself, so its address is known only from the line
  // it prints to stderr. Once the address is found, the later exit on closing rejects a settled
  // promise, which has no effect.
  const address = await new Promise<string>((found, failed) => {
    program.once('exit', () => failed(new Error('The browser did not start')));
    createInterface(program.stderr).on('line', (line) => {
      const url = /DevTools listening on (.*)/.exec(line)?.[1];
      if (url) found(url);
    });
  });
  const socket = new WebSocket(address);
  await new Promise((open) => socket.once('open', open));
  // Keyed by command id. The protocol's events carry no id, so they find no entry and are dropped.
  const waiting = new Map<number, (answer: Answer) => void>();
  socket.on('message', (data) => {
    const answer = JSON.parse(String(data)) as Answer;
    waiting.get(answer.id)?.(answer);
    waiting.delete(answer.id);
  });
  let lastId = 0;
  // The entry is in `waiting` before the command goes out, so its answer cannot be missed. Without
  // a `sessionId`, JSON leaves the key out and the command is for the browser itself, not for a
  // page.
  const send = async (method: string, params: object = {}, sessionId?: string) => {
    const id = ++lastId;
    const answer = new Promise<Answer>((answered) => waiting.set(id, answered));
    socket.send(JSON.stringify({ id, method, params, sessionId }));
    const { result, error } = await answer;
    if (error) throw new Error(`${method}: ${error.message}`);
    return result as Record<string, string> & { result?: { value?: unknown } };
  };

  return {
    /** Opens the address with empty caches and gives what `script` comes to. */
    async run(url: string, { slower, script, before = '' }: Run): Promise<unknown> {
      const { browserContextId } = await send('Target.createBrowserContext');
      const size = { width: 390, height: 844 };
      const { targetId } = await send('Target.createTarget', {
        url: 'about:blank',
        browserContextId,
        ...size,
      });
      const { sessionId } = await send('Target.attachToTarget', { targetId, flatten: true });
      await send('Emulation.setCPUThrottlingRate', { rate: slower }, sessionId);
      await send('Page.enable', {}, sessionId);
      // Has to come before the navigation, as it works only on documents created after it.
      await send('Page.addScriptToEvaluateOnNewDocument', { source: before }, sessionId);
      await send('Page.navigate', { url }, sessionId);
      const evaluate = async (expression: string) => {
        const options = { expression, awaitPromise: true, returnByValue: true };
        return (await send('Runtime.evaluate', options, sessionId)).result?.value;
      };
      // for a moment the blank page still answers
      while ((await evaluate('location.href')) === 'about:blank');
      const value = await evaluate(script);
      await send('Target.disposeBrowserContext', { browserContextId });
      return value;
    },
    async close(): Promise<void> {
      // Listens before the command is sent, so that a quick exit is not missed. The folder goes
      // last because a running browser still writes to it.
      const gone = new Promise((exited) => program.once('exit', exited));
      await send('Browser.close');
      await gone;
      await rm(profile, { recursive: true, force: true });
    },
  };
}

interface Run {
  /**
   * Divides the processor's speed: 1 leaves it as it is, 4 makes the page four times slower.
   */
  slower: number;
  script: string;
  /** Runs ahead of the page's own scripts. */
  before?: string | undefined;
}

interface Answer {
  id: number;
  result?: unknown;
  error?: { message: string };
}
