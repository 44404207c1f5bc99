/**
 * Tells from the page's window and user agent which features and which browser are there.
 * checkForCapabilityMajor tests for the features themselves, while checkForCapabilityMinor goes by
 * the agent: it first settles the browser, then compares its version with a minimum. The version
 * getters answer null for a browser other than their own, and variant picks the engine's script
 * file from the same browser tests.
 */
export type PageWindow = typeof globalThis;

/** What the page's browser is, and whether it can run the engine. */
export class Browser {
  readonly document: Document;
  readonly navigator: Navigator;

  constructor(readonly window: PageWindow) {
    this.document = window.document;
    this.navigator = window.navigator;
  }

  getUserAgent(): string {
    return this.navigator.userAgent;
  }

  /** A private window may have no storage; the engine keeps nothing there that a chart needs. */
  checkForCapabilityMajor(): boolean {
    return this.checkForWebsockets() && this.checkForCanvas();
  }

  checkForStorage(): boolean {
    return this.checkForIndexedDB() || this.checkForWebSQL();
  }

  checkForIndexedDB(): boolean {
    const { indexedDB } = this.window as Partial<PageWindow>;
    return typeof indexedDB?.open === 'function';
  }

  checkForWebSQL(): boolean {
    return 'openDatabase' in this.window;
  }

  checkForWebsockets(): boolean {
    return 'WebSocket' in this.window;
  }

  checkForCanvas(): boolean {
    try {
      // getContext gives null where 2d is not supported; that and a thrown error both count as no
      // canvas.
      return typeof this.document.createElement('canvas').getContext('2d')?.fillText === 'function';
    } catch {
      return false;
    }
  }

  isMSIE(): boolean {
    return this.has('MSIE') || this.has('Trident');
  }

  isWebkit(): boolean {
    return /AppleWebKit\/\d+.\d+/i.test(this.getUserAgent());
  }

  isChrome(): boolean {
    // The end anchor turns away agents that put another product after Safari/.
    return /Chrome\/\d+.\d+.\d+.\d+ Safari\/\d+.\d+$/i.test(this.getUserAgent());
  }

  isFirefox(): boolean {
    // The i flag matters: agents write 'Firefox', the pattern 'FireFox'.
    return /Gecko\/\d+ FireFox\/\d+.\d+(.\d)?$/i.test(this.getUserAgent());
  }

  isSafari(): boolean {
    // Chrome's agent has Safari/ too, but no Version/.
    return this.has('Safari/') && this.has('Version/') && !this.has('Mobile/') && !this.has('Mobile Safari/');
  }

  isSafariMobile(): boolean {
    return this.has('Safari/') && this.has('Version/') && this.has('Mobile/');
  }

  isOpera(): boolean {
    return this.has('Opera/') && this.has('Version/');
  }

  checkFoBrowser(): boolean {
    return this.isMSIE() || this.isChrome() || this.isFirefox() || this.isSafari() || this.isSafariMobile();
  }

  checkFoBrowserVersion(): boolean {
    if (this.isMSIE()) return (this.getMSIEVersion() ?? 0) >= 10;
    if (this.isChrome()) return (this.getChromeVersion() ?? 0) >= 30;
    if (this.isFirefox()) return (this.getFirefoxVersion() ?? 0) >= 25;
    // At most one of the two getters gives a number, since Mobile/ keeps them apart; with neither,
    // 0 fails the test.
    return (this.getSafariVersion() ?? this.getSafariMobileVersion() ?? 0) >= 6;
  }

  checkForCapabilityMinor(): boolean {
    return this.checkFoBrowser() && this.checkFoBrowserVersion();
  }

  getMSIEVersion(): number | null {
    if (!this.isMSIE()) return null;
    // Version 11 has no MSIE mark, so its number comes from 'rv:11.0)', which gives 11.
    return parseInt(this.has('MSIE') ? this.after('MSIE ', ';') : this.after('rv:', ')'), 10);
  }

  getChromeVersion(): number | null {
    return this.isChrome() ? parseInt(this.after('Chrome/', ' '), 10) : null;
  }

  getFirefoxVersion(): number | null {
    return this.isFirefox() ? parseInt(this.after('Firefox/', ' '), 10) : null;
  }

  getSafariVersion(): number | null {
    return this.isSafari() ? parseFloat(this.after('Version/', ' ')) : null;
  }

  getSafariMobileVersion(): number | null {
    return this.isSafariMobile() ? parseFloat(this.after('Version/', ' ')) : null;
  }

  getOperaVersion(): number | null {
    return this.isOpera() ? parseInt(this.after('Version/', ' '), 10) : null;
  }

  /** The build of the engine for this browser. */
  protected variant(): string {
    // Only version 10 has a build of its own; 11 ends up with gecko1_8.js, as do unknown agents
    // without AppleWebKit.
    if (this.isMSIE() && this.getMSIEVersion() === 10) return 'ie10.js';
    const webkit = this.isChrome() || this.isSafari() || this.isSafariMobile() || this.isWebkit();
    return webkit ? 'safari.js' : 'gecko1_8.js';
  }

  private has(text: string): boolean {
    return this.getUserAgent().includes(text);
  }

  /** The text behind a mark of the agent, up to the next end sign. */
  private after(mark: string, end: string): string {
    // A missing end gives the whole rest and a missing mark an empty text, which the callers parse
    // to NaN; NaN then fails the minimum version.
    return this.getUserAgent().split(mark)[1]?.split(end)[0] ?? '';
  }
}
