/*
 * Keeps one shared entry per file address, which later callers join instead of sending again.
 * `loadFile` starts the version request if nobody has yet, then passes texts to `loadText` and
 * stylesheets to `loadStylesheet`; both leave their sending to `onceVersionIsKnown`. Texts go
 * through `send` and `request`, which reduces the endings of an XMLHttpRequest to a code and a
 * text, while stylesheets go through `inject`, which adds a link element to the page.
 * `applyVersion` empties the waiting list once, and from then on new requests leave at once.
 */
import { Browser } from './browser';

export type FileCallback = (code: number, text: string) => void;
export type StyleCallback = (status: StyleStatus) => void;
export type VersionCallback = (before: number | null, now: number | null) => void;

export const StyleStatus = { idle: 0, loading: 1, loaded: 2, failed: 3, aborted: 4 } as const;
export type StyleStatus = (typeof StyleStatus)[keyof typeof StyleStatus];

interface FileRequest {
  readonly name: string;
  retry: number;
  /**
   * True once an answer other than a time-out has come; `code` and `data` mean nothing before
   * that.
   */
  ready: boolean;
  code: number;
  data: string;
  readyCallbacks: FileCallback[];
}

interface StyleRequest {
  readonly name: string;
  retry: number;
  status: StyleStatus;
  statusCallbacks: StyleCallback[];
}

/** The answer code of a request that was cut off before it got an answer; such a request is sent again. */
const sendAgain = 0;
/**
 * Stands for a failed or aborted request without a status. Unlike `sendAgain` it is a final
 * answer: `send` passes it on to the callers.
 */
const noAnswer = -1;
const maxStyleAttempts = 100;

const loaderScript = 'OmbrixClient.js';
const terminalStyles = 'OC3.css';
const widgetStyles = 'OmbrixClient.css';

/**
 * Fetches the engine's files, each once; one that failed is fetched again for the next who asks. Their URLs carry the
 * engine's version and the page's host, so that caches keep them apart; all of them wait until the version is known,
 * or known to be missing.
 */
export class Files extends Browser {
  /**
   * While true, `tagged` leaves addresses as they are. Only a version that was read successfully
   * turns it off.
   */
  ignoreVersion = true;
  initialVersion: number | null = null;
  version: number | null = null;
  versionRequested = false;
  /**
   * Holds the files under way and those that came with code 200. The key is the absolute address
   * without version or host.
   */
  requestedFiles: FileRequest[] = [];
  requestedStyles: StyleRequest[] = [];
  /**
   * Retries 1 to 9 wait 1000 ms each, and from the tenth on each waits 15000 ms.
   */
  reconnectTimeout = 1000;
  longReconnectCount = 10;
  longReconnectTimeout = 15000;
  base?: string;
  domain?: string;
  /**
   * A list while the version is unknown and null afterwards; null is what lets
   * `onceVersionIsKnown` send at once.
   */
  private waitingForVersion: (() => void)[] | null = [];

  /** The name "VERSION" stands for the engine's version: asked for anew each time, but applied only once. */
  loadFile(name: 'VERSION', callback?: VersionCallback): void;
  loadFile(name: string, callback?: FileCallback, isStylesheet?: false): void;
  loadFile(name: string, callback: StyleCallback | undefined, isStylesheet: true): void;
  loadFile(
    name: string,
    callback?: VersionCallback | FileCallback | StyleCallback,
    isStylesheet = false,
  ): void {
    if (name === 'VERSION') {
      this.requestVersion(callback as VersionCallback | undefined);
      return;
    }
    // Without this, a file asked for before the version would stay in the waiting list, as only
    // the version's answer empties it.
    if (!this.versionRequested) this.requestVersion();
    const url = this.absoluteUrl(name);
    if (isStylesheet) this.loadStylesheet(url, callback as StyleCallback | undefined);
    else this.loadText(url, callback as FileCallback | undefined);
  }

  /** The folder of the engine's files, beside the loader's script. */
  findBaseUrl(): string {
    return (this.base ??= this.computeBaseUrl());
  }

  /** Stands for the page's host in every URL. Only the first of each sign is taken out, and that is meant. */
  findDomain(): string {
    // The host is encoded as base64, so "localhost:3000" becomes "bG9jYWxob3N0OjMwMDA=" and,
    // without its padding sign, "bG9jYWxob3N0OjMwMDA".
    return (this.domain ??= [' ', '=', '/', '\\', '%', '&', '?', '@'].reduce(
      (tag, sign) => tag.replace(sign, ''),
      this.window.btoa(this.document.location.host),
    ));
  }

  private requestVersion(callback?: VersionCallback): void {
    const first = !this.versionRequested;
    this.versionRequested = true;
    // The time makes each address new, so that a cache can't answer with an old version.
    const url = `${this.findBaseUrl()}../version?t=${Date.now()}`;
    this.request(url, (code, text) => {
      // Read before `applyVersion` changes it. If the first answer is 17, the callback gets null
      // and 17; if a later one is 18, it gets 17 and 18; if a later one fails, it gets 17 twice.
      const before = this.initialVersion;
      // The whole text must be digits, with white space around them at most: "17\n" gives 17,
      // while a web page sent with code 200 gives null.
      const version = code === 200 && /^\s*\d+\s*$/.test(text) ? parseInt(text, 10) : null;
      if (version === null) console.log(`_File jr ${url} load error ${code}`);
      if (first) this.applyVersion(version);
      callback?.(before, version ?? before);
    });
  }

  private applyVersion(version: number | null): void {
    if (version !== null) {
      this.version = this.initialVersion = version;
      this.ignoreVersion = false;
      // Storage may be blocked or full. The failure must stay in here, or the waiting files below
      // would never be sent.
      try {
        this.window.localStorage.setItem('GV', String(version));
        this.window.localStorage.setItem('GVI', '0');
      } catch (failure) {
        console.log(failure);
      }
    }
    const waiting = this.waitingForVersion;
    // Set to null before the sends run: `forEach` doesn't visit what is added during its walk, so
    // a request queued by one of them would be lost.
    this.waitingForVersion = null;
    waiting?.forEach((send) => send());
  }

  private onceVersionIsKnown(send: () => void): void {
    if (this.waitingForVersion) this.waitingForVersion.push(send);
    else send();
  }

  private loadText(name: string, callback?: FileCallback): void {
    let file = this.requestedFiles.find((request) => request.name === name);
    // The caller is answered before `loadFile` returns, so he must be prepared for a callback that
    // runs at once.
    if (file?.ready) {
      answer(callback, file);
      return;
    }
    if (!file) {
      file = { name, retry: 0, ready: false, code: 0, data: '', readyCallbacks: [] };
      this.requestedFiles.push(file);
      const request = file;
      this.onceVersionIsKnown(() => this.send(request));
    }
    // Joining after the sending is early enough: even a request that fails while being opened only
    // sets a timer in `send`.
    if (callback) file.readyCallbacks.push(callback);
  }

  private send(file: FileRequest): void {
    // Once a version is known, the list of servers carries the time in its place, so each sending
    // has a fresh address.
    const tag = file.name.includes('servers.json') ? Date.now() : this.version;
    this.request(this.tagged(file.name, tag), (code, text) => {
      // The callers aren't told and stay in the list; the number of retries has no limit here.
      if (code === sendAgain) {
        file.retry++;
        this.window.setTimeout(() => this.send(file), this.retryDelay(file.retry));
        return;
      }
      Object.assign(file, { ready: true, code, data: text });
      // Dropped before the callbacks run, so that a caller who asks again from his callback starts
      // a new request instead of getting the old failure.
      if (code !== 200) this.requestedFiles = this.requestedFiles.filter((other) => other !== file);
      const callbacks = file.readyCallbacks;
      file.readyCallbacks = [];
      callbacks.forEach((callback) => answer(callback, file));
    });
  }

  private loadStylesheet(name: string, callback?: StyleCallback): void {
    let style = this.requestedStyles.find((request) => request.name === name);
    if (!style) {
      style = { name, retry: 0, status: StyleStatus.idle, statusCallbacks: [] };
      this.requestedStyles.push(style);
      const request = style;
      this.onceVersionIsKnown(() => this.inject(request));
    }
    // Read after `inject` may have run. If it has added the link already, the status is loading
    // and the caller hears so here; if it is still idle, `inject` tells him later.
    const { status, statusCallbacks } = style;
    if (!callback) return;
    if (status !== StyleStatus.idle) callback(StyleStatus.loading);
    if (status === StyleStatus.loaded || status === StyleStatus.failed) callback(status);
    if (status === StyleStatus.idle || status === StyleStatus.loading) statusCallbacks.push(callback);
  }

  private inject(style: StyleRequest): void {
    const { head } = this.document as { head: HTMLHeadElement | null };
    if (!head) {
      this.window.setTimeout(() => this.inject(style), 50);
      return;
    }
    const unneeded = this.document.querySelector('.OmbrixTerminal') ? widgetStyles : terminalStyles;
    // An unneeded sheet stays idle without a request. The status check keeps a second link from
    // being added for a sheet that is under way or done.
    if (style.status !== StyleStatus.idle || style.name.includes(unneeded)) return;

    const link = this.document.createElement('link');
    link.rel = 'stylesheet';
    // The retry number gives each attempt its own address. It can follow with "&" because
    // `withQuery` has put a "?" in already.
    link.href = `${withQuery(this.tagged(style.name, this.version), 'o', this.findDomain())}&r=${style.retry}`;
    const finish = (status: StyleStatus) => {
      const callbacks = style.statusCallbacks;
      style.statusCallbacks = [];
      style.status = status;
      callbacks.forEach((callback) => callback(status));
    };
    link.onload = () => finish(StyleStatus.loaded);
    link.onabort = () => finish(StyleStatus.aborted);
    link.onerror = () => {
      link.remove();
      // Back to idle, or `inject` would turn the next attempt away. The attempts run from r=0 to
      // r=99; the failure of the last makes `retry` 100 and ends them.
      style.status = StyleStatus.idle;
      if (++style.retry >= maxStyleAttempts) finish(StyleStatus.failed);
      else this.window.setTimeout(() => this.inject(style), this.retryDelay(style.retry));
    };
    head.append(link);
    style.status = StyleStatus.loading;
    // The callbacks stay in the list, so they hear loading again at each new attempt, until
    // `finish` takes them out.
    style.statusCallbacks.forEach((callback) => callback(StyleStatus.loading));
  }

  private retryDelay(retry: number): number {
    return retry < this.longReconnectCount ? this.reconnectTimeout : this.longReconnectTimeout;
  }

  private request(url: string, callback: FileCallback): void {
    const target = withQuery(url, 'o', this.findDomain());
    try {
      const request = new this.window.XMLHttpRequest();
      request.open('GET', target, true);
      request.onload = () => {
        const { status, responseText } = request;
        // Reading a local file may give status 0 even on success, so there any text counts as code
        // 200 and an empty one as no answer.
        if (!target.startsWith('file://')) callback(status, responseText);
        else if (responseText) callback(200, responseText);
        else callback(status || noAnswer, responseText);
      };
      // A network failure leaves the status at 0, which would read as `sendAgain`; hence the
      // change to -1.
      request.onerror = () => callback(request.status || noAnswer, '');
      request.onabort = () => callback(noAnswer, '');
      request.ontimeout = () => callback(sendAgain, '');
      request.send();
    } catch (failure) {
      console.log(`error loading file '${target}':${(failure as Error).message}`);
      callback(sendAgain, '');
    }
  }

  private tagged(url: string, tag: number | null): string {
    return this.ignoreVersion ? url : withQuery(url, 'v', tag);
  }

  private absoluteUrl(name: string): string {
    // the phone's web view serves the app's own files under a scheme of its own
    if (/^(capacitor|file|https?):\/\//.test(name)) return name;
    // Without its leading slash, "/a.json" gets the same address as "a.json", and so the same
    // entry.
    return this.findBaseUrl() + name.replace(/^\//, '');
  }

  private computeBaseUrl(): string {
    const { location, scripts } = this.document;
    const script = [...scripts].find(({ src }) => src.includes(loaderScript));
    const plain = [location.protocol, '//', location.host, location.pathname, location.search, location.hash];
    const base =
      !script && location.href === plain.join('')
        ? directory(location.href)
        : `${directory(script?.src ?? '')}OmbrixClient/`;
    if (/^[a-z\d]+:\/\//i.test(base)) return base;
    // A relative base is made absolute by the browser: `src` reads back as the full address, whose
    // folder is then taken.
    const image = this.document.createElement('img');
    image.src = `${base}clear.cache.gif`;
    return directory(image.src);
  }
}

function answer(callback: FileCallback | undefined, { code, data }: FileRequest): void {
  try {
    callback?.(code, data);
  } catch {
    // one caller's failure is not the next one's
  }
}

function directory(url: string): string {
  const path = url.replace(/#[^#]*$/, '').replace(/\?.*$/, '');
  return path.slice(0, path.lastIndexOf('/') + 1);
}

function withQuery(url: string, key: string, value: unknown): string {
  return `${url}${url.includes('?') ? '&' : '?'}${key}=${String(value)}`;
}
