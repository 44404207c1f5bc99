/*
 * Sets up the global function through which the engine is started. A call notes the script's
 * address, registers the exports and then runs the entry point, which gets a factory for charts
 * rather than a finished one.
 */
import { registerExports } from '../binding/frame';
import { IllegalStateException } from '../binding/exceptions';
import { engineScript } from '../log/stack-trace';
import { FinanceChart } from '../view/finance-chart';
import { EntryPoint } from './entry-point';
import { loader } from './page';

declare global {
  // It has to be `var`: `let` and `const` would not give `globalThis` a property of this type.
  var moduleOnLoad: typeof start;
}

type ErrorHandler = (moduleName: string, failure: unknown) => void;

/** Called by the loader once this script has run in its frame. */
function start(errorHandler: ErrorHandler | null, moduleName: string, moduleBase: string): void {
  // Joined without a separator, so the base must bring its own closing slash.
  engineScript.address = `${moduleBase}${moduleName}.js`;
  try {
    // Checked inside the `try`, so a missing loader reaches the error handler like any other
    // failure.
    if (!loader) throw new IllegalStateException('The engine needs its loader');
    registerExports();
    new EntryPoint(loader, () => new FinanceChart()).onModuleLoad();
  } catch (failure) {
    // With no handler the failure goes on to the caller instead of being lost.
    if (!errorHandler) throw failure;
    errorHandler(moduleName, failure);
  }
}

globalThis.moduleOnLoad = start;
