import { IllegalStateException } from '../../ground/errors/exceptions';
import { engineScript } from '../../ground/log/stack-trace';
import { FinanceChart } from '../../view/finance-chart';
import { registerExports } from '../binding/frame';
import { EntryPoint } from './entry-point';
import { fetchedScripts } from './fetched-scripts';
import type { LoaderObject } from './loader-object';

declare global {
  var moduleOnLoad: typeof start;
  /** Set on the engine's frame by the loader, for the engine to take. */
  var __ombrixJS: LoaderObject | null | undefined;
}

const loader = globalThis.__ombrixJS;
globalThis.__ombrixJS = null;

type ErrorHandler = (moduleName: string, failure: unknown) => void;

/** Called by the loader once this script has run in its frame. */
function start(errorHandler: ErrorHandler | null, moduleName: string, moduleBase: string): void {
  engineScript.address = `${moduleBase}${moduleName}.js`;
  try {
    if (!loader) throw new IllegalStateException('The engine needs its loader');
    registerExports();
    const scripts = fetchedScripts((name, callback) => loader.loadFile(name, callback));
    new EntryPoint(loader, () => new FinanceChart(scripts)).onModuleLoad();
  } catch (failure) {
    if (!errorHandler) throw failure;
    errorHandler(moduleName, failure);
  }
}

globalThis.moduleOnLoad = start;
