// @vitest-environment jsdom
import type { IChart } from '../../api';
import type { PageWindow } from './browser';
import { Loader } from './loader';

/** The requests of a page, answered by hand. */
class Request {
  /**
   * Holds the requests in the order of their opening, so index 0 is the oldest and `at(-1)` the
   * latest.
   */
  static all: Request[] = [];
  url = '';
  status = 0;
  responseText = '';
  onload?: () => void;
  onerror?: () => void;
  ontimeout?: () => void;

  open(_method: string, url: string) {
    this.url = url;
    Request.all.push(this);
  }

  /**
   * Nothing is answered by itself: a test calls `answer` or one of the handlers, and until then
   * the request stays open.
   */
  send() {}

  answer(status: number, text = '') {
    // Status and text must be in place first, because the loader reads them inside `onload`.
    Object.assign(this, { status, responseText: text });
    this.onload?.();
  }
}

const base = 'http://a/assets/chartapi/OmbrixClient/';
const sent = (part: string) => Request.all.filter(({ url }) => url.includes(part));

/**
 * Starts a loader on a fresh head. Without `version` the version request stays open, and with it
 * all files wait; with it the request is answered before the loader is returned.
 */
function start(version?: (request: Request) => void): Loader {
  document.head.innerHTML = '<script src="http://a/assets/chartapi/OmbrixClient.js"></script>';
  // The page inherits everything from the real window except XMLHttpRequest, so the loader's
  // requests end up in `Request.all`.
  const page = Object.assign(Object.create(window) as PageWindow, { XMLHttpRequest: Request });
  vi.spyOn(Loader.prototype, 'checkForCapabilityMajor').mockReturnValue(true);
  const loader = new Loader(page);
  loader.start();
  if (version) version(sent('version')[0]!);
  return loader;
}

/**
 * The line break at the end checks that white space around the number is accepted.
 */
const known = (request: Request) => request.answer(200, '17\n');

beforeEach(() => {
  // The clock starts at 5, which is the "t=5" in the version's address and the 5 that the time-out
  // test subtracts.
  vi.useFakeTimers({ now: 5 });
  vi.spyOn(console, 'log').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
  Request.all = [];
});

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  document.body.innerHTML = '';
});

describe('the version', () => {
  it('stands in every later address, beside the page', () => {
    const loader = start();
    loader.loadFile('data/early.json');
    // The early file isn't among the requests yet; only the version has been asked for.
    expect(Request.all.map(({ url }) => url)).toEqual([`${base}../version?t=5&o=bG9jYWxob3N0OjMwMDA`]);
    known(Request.all[0]!);
    expect(sent('early')[0]?.url).toBe(`${base}data/early.json?v=17&o=bG9jYWxob3N0OjMwMDA`);
    // The first link is the widget sheet, because without a terminal in the page OC3.css gets no
    // link.
    expect(document.querySelector('link')?.href).toContain('OmbrixClient.css?v=17&o=bG9jYWxob3N0OjMwMDA&r=0');
    expect([localStorage.getItem('GV'), localStorage.getItem('GVI')]).toEqual(['17', '0']);
  });

  it.each<[string, (request: Request) => void, string]>([
    ['missing', (request) => request.answer(404), '404'],
    ['a web page', (request) => request.answer(200, '<!doctype html>'), '200'],
    ['out of reach', (request) => request.onerror?.(), '-1'],
  ])('is done without when it is %s', (_, answer, code) => {
    localStorage.clear();
    start(answer);
    // The address goes straight to the host's tag, with no "v" before it, and the engine is still
    // asked for.
    expect(sent('safari.js')[0]?.url).toBe(`${base}safari.js?o=bG9jYWxob3N0OjMwMDA`);
    expect(console.log).toHaveBeenCalledWith(`_File jr ${base}../version?t=5 load error ${code}`);
    expect(localStorage.getItem('GV')).toBeNull();
  });
});

describe('files', () => {
  it('are fetched once, whoever asks, and again after a failure', () => {
    const loader = start(known);
    const heard: unknown[] = [];
    loader.loadFile('a.json', (code) => {
      heard.push(code);
      // The throw must not keep the second caller from his answer.
      throw new Error('mine');
    });
    // With its leading slash this is the same file, so it joins the open request.
    loader.loadFile('/a.json', (code, text) => heard.push(code, text));
    sent('a.json')[0]!.answer(404, 'gone');
    // The 404 has removed the entry, so this call sends a second request; the next call is
    // answered from memory with the 200.
    loader.loadFile('a.json', (code) => heard.push(code));
    sent('a.json')[1]!.answer(200, '{}');
    loader.loadFile('a.json', (code) => heard.push(code));
    expect(heard).toEqual([404, 404, 'gone', 200, 200]);
    expect(sent('a.json')).toHaveLength(2);
  });

  it('are asked for again after a time-out, ever more slowly', () => {
    const loader = start(known);
    const sentAt: number[] = [];
    loader.loadFile('servers.json');
    for (let i = 0; i < 12; i++) {
      // The time-out sets a timer for the next sending, and the line below jumps to it.
      sent('servers.json').at(-1)!.ontimeout!();
      vi.advanceTimersToNextTimer();
      // The "v" of servers.json is the time of sending, so less 5 it tells how long after the
      // start the request left.
      sentAt.push(Number(/v=(\d+)/.exec(sent('servers.json').at(-1)!.url)![1]) - 5);
    }
    // The differences between neighbours are the pauses: retries 1 to 9 wait 1000 ms and retries
    // 10 to 12 wait 15000 ms.
    expect(sentAt.map((time, i) => time - (sentAt[i - 1] ?? 0))).toEqual([
      ...Array<number>(9).fill(1000),
      ...Array<number>(3).fill(15000),
    ]);
  });
});

describe('stylesheets', () => {
  it('are tried a hundred times', () => {
    const loader = start(known);
    const heard: number[] = [];
    loader.loadFile('mine.css', (status) => heard.push(status), true);
    let attempts = 0;
    // A failing link removes itself and the timer brings the next one. After the hundredth failure
    // none comes, which ends the loop.
    for (let link; (link = document.querySelector<HTMLLinkElement>('link[href*=mine]')); attempts++) {
      link.onerror!('');
      vi.advanceTimersToNextTimer();
    }
    expect(attempts).toBe(100);
    // The last status heard is 3, failed, after the loading reported for the attempts.
    expect(heard.at(-1)).toBe(3);
  });

  it('for terminals are left to terminals', () => {
    start(known);
    expect(document.querySelector('link[href*=OC3]')).toBeNull();
    document.body.innerHTML = '<div class="OmbrixTerminal"></div>';
    // `start` answers the first version request in the list, which would otherwise be the one of
    // the first loader.
    Request.all = [];
    start(known);
    expect(document.querySelector('link[href*="OmbrixClient.css"]')).toBeNull();
    expect(document.querySelector('link[href*=OC3]')).not.toBeNull();
  });
});

it.each([
  ['safari.js', 'Mozilla/5.0 (iPhone) AppleWebKit/605.1.15 (KHTML, like Gecko) Mobile/15E148'],
  ['safari.js', 'Mozilla/5.0 (Linux) AppleWebKit/537.36 Chrome/120.0.0.0 Mobile Safari/537.36'],
  ['gecko1_8.js', 'Mozilla/5.0 (Windows NT 10.0; Trident/7.0; rv:11.0) like Gecko'],
  ['ie10.js', 'Mozilla/5.0 (compatible; MSIE 10.0; Windows NT 6.2)'],
  ['gecko1_8.js', 'Mozilla/5.0 (X11; rv:128.0) Gecko/20100101 Firefox/128.0'],
])('takes %s for %s', (variant, agent) => {
  vi.spyOn(Loader.prototype, 'getUserAgent').mockReturnValue(agent);
  start(known);
  // The folder in the pattern matters: the preloaded plug-in asks for the same variant, but under
  // "../plugins/".
  expect(sent(`OmbrixClient/${variant}`)).toHaveLength(1);
});

it('keeps the charts that were asked for too early until the engine makes them', () => {
  const loader = start(known);
  const { api } = loader;
  const order: string[] = [];
  const early = ['a', 'b'].map((id) => api.createChart(id)!);
  // The first chart's callback throws, and both charts must still be filled in.
  Object.assign(early[0]!, {
    onload: () => {
      throw new Error('mine');
    },
  });
  api.onload = () => order.push('ready');

  loader.apiCreateChart = (element) => {
    order.push(String(element));
    return { loaded: true, getSymbol: () => element } as unknown as IChart;
  };
  loader.apiReady();
  loader.ready();
  // The waiting charts are made in the order they were asked for, and all before the page hears
  // that the API is ready.
  expect(order).toEqual(['a', 'b', 'ready']);
  expect(early.map((answer) => !('build' in answer) && [answer.loaded, answer.chart?.getSymbol()])).toEqual([
    [true, 'a'],
    [true, 'b'],
  ]);
  expect(api.createChart('c')).toHaveProperty('getSymbol');
});

it('fetches anew what the engine could not start with, also what came with status 200', () => {
  const loader = start(known);
  // Each answer is treated as unusable, whatever its code, just as the engine does with a text it
  // can't read.
  const load = () => loader.loadFile('settings.json', () => loader.failed(load));
  const onerror = vi.fn();
  Object.assign(loader.api.createChart('a')!, { onerror });
  load();
  sent('settings')[0]!.answer(200, '<!doctype html>');
  expect(onerror).toHaveBeenCalledOnce();
  vi.advanceTimersByTime(1000);
  // Time alone doesn't repeat the request; only the next `createChart` does, by way of a timer.
  expect(sent('settings')).toHaveLength(1);
  loader.api.createChart('a');
  vi.runOnlyPendingTimers();
  expect(sent('settings')).toHaveLength(2);
});

it('says in the chart’s place why there is no chart', () => {
  document.body.innerHTML = '<div class="OmbrixWidget">old</div>';
  start(known);
  // The engine's own file fails, so `loadEngine` turns the error's message into the text in the
  // page.
  sent('safari.js')[0]!.answer(500);
  vi.runOnlyPendingTimers();
  expect(document.querySelector('.OmbrixWidget')?.textContent).toBe(
    `Failed to download module: http code 500, url ${base}safari.js`,
  );
});
