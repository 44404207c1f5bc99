/*
 * Sets the device's id and the logger, then asks the loader for the default settings and builds a
 * `NativeAPI` from their text. A `CallbackCounter` holds back `onLoaded` until that has succeeded,
 * and `onLoaded` tells the loader that charts can be made. If the settings don't come or can't be
 * used, the loader is given a function that asks for them again with the same callback.
 */
import { WrongResponseException } from '../../ground/errors/error-codes';
import { BrowserDebugger, Logger, reportUncaught } from '../../ground/log/logger';
import { page } from '../../ground/page';
import { LibraryEnvironment } from '../handle/environment';
import type { ChartView } from '../handle/view';
import { CallbackCounter } from './callback-counter';
import type { LoaderObject } from './loader-object';
import { NativeAPI } from './native-api';

declare global {
  var GoogleAnalyticsClientID: string | undefined;
  /** Put in by the build for developers of the engine. */
  var engineKeepsConsole: boolean | undefined;
}

const settingsFile = 'data/chart_def_settings.json';
const clientIdKey = 'GoogleAnalyticsClientID';

/** Gets the engine ready: it is as soon as its default settings are there. */
export class EntryPoint {
  private readonly localStorage = usableStorage();
  private readonly environment = new LibraryEnvironment();

  constructor(
    private readonly loader: LoaderObject,
    private readonly createView: () => ChartView,
  ) {}

  onModuleLoad(): void {
    page.GoogleAnalyticsClientID = this.analyticsClientId();
    if (!globalThis.engineKeepsConsole) Logger.setLogger(new BrowserDebugger());

    const counter = new CallbackCounter(() => this.onLoaded());
    const { environment, loader, createView } = this;
    // If the constructor throws, the step doesn't count as finished, so `onLoaded` isn't called. A
    // later repeat uses the same wrapped callback and completes the same step.
    this.loadSettings(counter.wrap((text) => new NativeAPI(text, environment, loader, createView)));
    // The settings may have been answered already, inside `loadFile`; then this call is what sets
    // off `onLoaded`.
    counter.seal();
  }

  private analyticsClientId(): string {
    const stored = this.localStorage?.getItem(clientIdKey);
    // Without usable storage nothing is found here, and each start makes a new id.
    if (stored) return stored;
    const id = `${Date.now()}${Math.ceil(Math.random() * 10_000_000)}`;
    this.localStorage?.setItem(clientIdKey, id);
    return id;
  }

  private loadSettings(onText: (text: string) => void): void {
    Logger.get().debug(`Start load file: ${settingsFile}`);
    this.loader.loadFile(settingsFile, (code, text) => {
      Logger.get().debug(`Finish load file [${code}]: ${settingsFile}`);
      try {
        if (code === 200) {
          onText(text);
          // Success leaves here; the other ways through, including an error thrown by `onText`,
          // end at `failed` below.
          return;
        }
        if (code === -1) Logger.get().debug('ClientCanceledEvent fired');
        else {
          const failure = new WrongResponseException(code, settingsFile);
          Logger.get().error(`Failed to load file '${settingsFile}'`, failure);
        }
      } catch (failure) {
        reportUncaught(failure);
      }
      this.loader.failed?.(() => this.loadSettings(onText));
    });
  }

  private onLoaded(): void {
    Logger.get().info('Charts loaded');
    // Comes first, so charts asked for early are answered before the page hears that the API is
    // ready.
    this.loader.apiReady?.();
    this.loader.ready?.();
  }
}

/** The page's local storage, if it lets itself be written to. */
function usableStorage(): Storage | null {
  try {
    // Inside the `try` because merely reading the property can throw where storage is blocked; the
    // trial write finds storage that refuses data.
    const { localStorage } = page;
    localStorage.setItem('_probe', '1');
    localStorage.removeItem('_probe');
    return localStorage;
  } catch {
    return null;
  }
}
