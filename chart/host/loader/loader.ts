/*
 * Asks for the version first and, once that is answered, fetches the engine, publishes the API and
 * preloads files, sheets and plug-ins. `load` fetches a module's text and `run` executes it in a
 * frame of its own, where the engine finds this loader. Until the engine has set `apiCreateChart`,
 * `createChart` queues placeholders; the engine then calls `apiReady` to fill them and `ready` to
 * tell the page. If the engine or its files don't come, `failed` keeps a way to repeat the
 * request, which the next `createChart` uses.
 */
import type { ChartApi, IChart, PendingChart } from '../../api';
import type { PageWindow } from './browser';
import { Files } from './files';
import { showSpinnerStyle, showVersionError } from './page-styles';

declare global {
  var ombrixJS: Loader | null | undefined;
  /** The page may ask for plug-ins and files of its own, under these names. */
  var pluginGuids: unknown;
  var pluginPaths: unknown;
  var preloadFiles: unknown;
  var preloadStyles: unknown;
}

type LoadCallback = (error?: Error) => void;

type EngineWindow = Window & {
  __ombrixJS?: Loader;
  moduleOnLoad(errorHandler: null, moduleId: string, baseUrl: string): void;
};

/** A chart that was asked for too early: its place in the queue, filled in when the engine is ready. */
type Placeholder = {
  /**
   * The page sees a read-only pending chart; in here its fields can be written, and `loaded` can
   * turn from false to true.
   */
  -readonly [Key in keyof PendingChart]: Key extends 'loaded' ? boolean : PendingChart[Key];
};

const engine = 'OmbrixClient';

/**
 * The ids make up the addresses; the names serve the log and the choice of what to preload.
 */
const plugins = {
  Trading: '7c1d0f5be2a94c638b40e6d2f9a7350c',
  Watchlist: 'b35e9a6d418f4270a1c8d7f06e5b92f4',
  Chart: '0f84c2e7d6b94a1f93e5a7b8c01d264e',
  Strategies: 'e92b7d50a3c64f8e8d1f4096b7ac53d1',
  Instruments: '5a6f13d8c9e04b72b6d47e2f80c1a935',
};

/** Brings the engine into the page and answers for it until it is there. */
export class Loader extends Files {
  loaded = false;
  readonly api: ChartApi;
  /**
   * Field initialisers run right after `super(window)`, before the rest of the constructor. The
   * lists are copies, so later changes by the page have no effect.
   */
  readonly pluginGuids = copyOfList(this.window.pluginGuids);
  readonly preloadFiles = copyOfList(this.window.preloadFiles);
  readonly preloadStyles = [...copyOfList(this.window.preloadStyles), 'OC3.css', 'OmbrixClient.css'];
  readonly preloadPlugins = [plugins.Instruments];
  readonly pluginPaths = copyOfPaths(this.window.pluginPaths);
  /**
   * Null from `apiReady` on, when no more calls are queued.
   */
  chartCallsBefore: { element: string | Element; placeholder: Placeholder }[] | null = [];
  /** Set by the engine. */
  apiCreateChart?: (element: string | Element) => IChart | null;
  /** Repeats the request that the engine's start has failed on. */
  private askAgain: (() => void) | null = null;

  constructor(window: PageWindow) {
    super(window);
    // The arrow function keeps `this` bound even if the page stores `createChart` and calls it on
    // its own.
    this.api = { loaded: false, onload: null, createChart: (element) => this.createChart(element) };
  }

  start(): void {
    this.window.ombrixJS = this;
    this.window.ombrixAPI = null;
    showSpinnerStyle(this.window, this.findBaseUrl());
    if (!this.checkForCapability()) return;
    // The callback runs after the version is applied or found missing, so the requests in it leave
    // at once, the engine's first.
    this.loadFile('VERSION', () => {
      this.loadEngine();
      this.initAPI();
      this.loadPreloadFiles();
      this.loadPluginDefinitions();
      this.loadPreloadPlugins();
      this.window.ombrixJS = null;
    });
  }

  /** Says so in the page when its browser can't run the engine. */
  checkForCapability(): boolean {
    const capable = this.checkForCapabilityMajor();
    if (!capable) this.showVersionError('Unsupported browser, please consider upgrading your browser');
    return capable;
  }

  initAPI(): void {
    this.window.ombrixAPI = this.api;
  }

  /** Called by the engine when it can make charts: answers the calls that came too early. */
  apiReady(): void {
    const calls = this.chartCallsBefore ?? [];
    // Taken away before the loop, so a second call of `apiReady` finds nothing and answers no
    // chart twice.
    this.chartCallsBefore = null;
    for (const { element, placeholder } of calls) {
      const chart = this.apiCreateChart?.(element) ?? null;
      const { onload } = placeholder;
      // The page's callback gets the chart as its argument, since the placeholder is filled in
      // only afterwards. If it throws, the error is logged and the next chart still gets its turn.
      if (typeof onload === 'function') quietly(() => onload(chart));
      placeholder.chart = chart;
      placeholder.loaded = true;
    }
  }

  ready(): void {
    // Set before the callback, so the page finds `loaded` true inside its `onload`.
    this.loaded = this.api.loaded = true;
    const { onload } = this.api;
    if (typeof onload === 'function') quietly(() => onload());
  }

  /** A file that the engine can't start without didn't come. The next `createChart` calls `askAgain`. */
  failed(askAgain: () => void): void {
    // Kept before the `onerror` calls below, so a page that calls `createChart` from its `onerror`
    // starts the repeat.
    this.askAgain = askAgain;
    // what came with status 200 may have been a web page in the file's place
    this.requestedFiles = this.requestedFiles.filter(({ ready }) => !ready);
    // Walks a copy, because `createChart` inside `onerror` adds to the list; without the copy the
    // loop would reach the new entry too and could go on without end.
    for (const { placeholder } of [...(this.chartCallsBefore ?? [])]) quietly(() => placeholder.onerror?.());
  }

  showVersionError(message: string): void {
    showVersionError(this.window, message);
  }

  /** Fetches a module and runs it in a hidden frame, which gets this loader if the module is the engine. */
  load(moduleId: string, baseUrl: string, callback: LoadCallback, handOver = false): void {
    const plugin = Object.entries(plugins).find(([, id]) => id === moduleId);
    const now = new Date();
    const time = `${now.toLocaleDateString()} ${now.toLocaleTimeString()}.${now.getMilliseconds()}`;
    const what = moduleId === engine ? 'Module' : 'Plugin';
    console.log(`[${time}] start loading ${what} ${plugin?.[0] ?? moduleId}`);

    const url = baseUrl + this.variant();
    // Code 0 doesn't arrive here, as `send` repeats such requests itself. So -1 is reported as
    // canceled and any other code but 200 as a failed download.
    this.loadFile(url, (code, text) => {
      if (code === 200) this.run(moduleId, baseUrl, `//@ sourceURL=${url}\n${text}`, callback, handOver);
      else if (code === -1) callback(named('Canceled', 'The chart could not be loaded'));
      else callback(named('DownloadError', `Failed to download module: http code ${code}, url ${url}`));
    });
  }

  loadPreloadFiles(): void {
    // No callback is needed: the text stays in `requestedFiles`, and whoever asks later is
    // answered from there or joins the open request.
    for (const name of this.preloadFiles) this.loadFile(name);
    for (const name of this.preloadStyles) this.loadFile(name, undefined, true);
  }

  loadPluginDefinitions(): void {
    for (const id of this.pluginGuids) this.loadFile(this.pluginFile(id, `${id}.json`));
  }

  loadPreloadPlugins(): void {
    for (const id of this.preloadPlugins) this.loadFile(this.pluginFile(id, this.variant()));
  }

  getFromIndexedDB(store: IDBObjectStore, key: IDBValidKey): IDBRequest {
    return store.get(key);
  }

  putToIndexedDB(store: IDBObjectStore, key: IDBValidKey, value: unknown): IDBRequest {
    return store.put(value, key);
  }

  deleteFromIndexedDB(store: IDBObjectStore, key: IDBValidKey): IDBRequest {
    return store.delete(key);
  }

  continueIndexedDBCursor(cursor: IDBCursor): void {
    cursor.continue();
  }

  private loadEngine(): void {
    // Success needs no step here, since the engine itself calls `apiReady`. On failure the message
    // is shown and loading again is left to the next `createChart`.
    const onEnd = (error?: Error) => {
      if (!error) return;
      this.showVersionError(error.message);
      this.failed(() => this.loadEngine());
    };
    this.load(engine, this.findBaseUrl(), onEnd, true);
  }

  private createChart(element: string | Element): IChart | PendingChart | null {
    if (this.apiCreateChart) return this.apiCreateChart(element);
    const placeholder: Placeholder = { loaded: false, onload: null };
    this.chartCallsBefore?.push({ element, placeholder });
    const { askAgain } = this;
    // Cleared at once, so several charts asked for in a row start one repeat, not one each.
    this.askAgain = null;
    // the caller can't listen before he has his answer
    if (askAgain) this.window.setTimeout(askAgain);
    return placeholder as PendingChart;
  }

  private pluginFile(id: string, file: string): string {
    const folder = this.pluginPaths[id];
    // A folder given by the page must end with a slash, as the file name is put right behind it.
    // Otherwise the plug-in is looked for beside the engine's folder.
    return folder ? folder.trim() + file : `../plugins/${id}/${file}`;
  }

  private run(
    moduleId: string,
    baseUrl: string,
    script: string,
    callback: LoadCallback,
    handOver: boolean,
  ): void {
    const { document } = this;
    // The script may be executed while the head is still being parsed; the frame needs a body to
    // hang in.
    if (!(document.body as HTMLElement | null)) {
      const again = () => this.run(moduleId, baseUrl, script, callback, handOver);
      this.window.addEventListener('DOMContentLoaded', again, { once: true });
      return;
    }
    const frame = document.createElement('iframe');
    frame.id = moduleId;
    frame.style.cssText = 'position:absolute;width:0;height:0;border:none';
    frame.setAttribute('aria-hidden', 'true');
    frame.tabIndex = -1;
    // Set before the frame is appended, because an empty frame can finish loading during the
    // append itself.
    frame.onload = () => {
      frame.onload = null;
      try {
        const inner = frame.contentWindow as EngineWindow;
        // Must be there before the script runs, as the engine may read it right away.
        if (handOver) inner.__ombrixJS = this;
        const element = inner.document.createElement('script');
        element.text = script;
        // An inline script runs during the append, so `moduleOnLoad` should exist on the next
        // line. A script that can't be parsed doesn't throw here, but then the missing function
        // does, and the frame is removed.
        inner.document.body.append(element);
        inner.moduleOnLoad(null, moduleId, baseUrl);
      } catch (failure) {
        frame.remove();
        callback(failure as Error);
        return;
      }
      // Outside the `try`, so an error thrown by the callback isn't reported as a failed module.
      callback();
    };
    document.body.append(frame);
  }
}

/**
 * Runs the page's own callbacks; their errors go to the console and don't stop the loader.
 */
function quietly(call: () => void): void {
  try {
    call();
  } catch (failure) {
    console.error(failure);
  }
}

function named(name: string, message: string): Error {
  return Object.assign(new Error(message), { name });
}

function copyOfList(value: unknown): string[] {
  // Anything but an array counts as an empty list.
  return Array.isArray(value) ? (JSON.parse(JSON.stringify(value)) as string[]) : [];
}

function copyOfPaths(value: unknown): Record<string, string> {
  // The second test is for null, whose type is "object" too.
  return typeof value === 'object' && value
    ? (JSON.parse(JSON.stringify(value)) as Record<string, string>)
    : {};
}
