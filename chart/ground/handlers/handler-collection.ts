import { EngineException } from '../errors/exceptions';
import { Logger } from '../log/logger';

/** The function that each type of handler has, and how it takes its arguments. */
const handlerTypes = {
  AttachHandler: ['onAttach'],
  BlurHandler: ['onBlur'],
  BuildHandler: ['onBuild'],
  DestroyHandler: ['onDestroy'],
  DetachHandler: ['onDetach'],
  FocusHandler: ['onFocus'],
  HelpToolTipersCountChangeHandler: ['onChange'],
  LocaleChangeHandler: ['onLocaleChange', null],
  MainContentScrollHandler: ['onScroll', 0, 0],
  MaximizeHandler: ['onMaximize'],
  NetworkConnectHandler: ['onNetworkConnected'],
  NetworkDisconnectHandler: ['onNetworkDisconnected'],
  NetworkReconnectHandler: ['onNetworkReconnected'],
  ResizeHandler: ['onResize', 0, 0],
  RestoreHandler: ['onRestore'],
  TextChangeHandler: ['onTextChange'],
  DialogTabScrollHandler: ['onScroll', 0, 0],
} as const;

export type HandlerType = keyof typeof handlerTypes;
export type Handler = Record<string, (...args: unknown[]) => void>;

/** What the plug-ins of a terminal register. A page that shows only charts has none, so nothing here fires them. */
export class ICommonHandlerCollection_Impl {
  private readonly handlers = new Map<HandlerType, Handler[]>();

  addHandler(type: HandlerType, handler: Handler): { removeHandler(): void } {
    checkType(type);
    const list = this.handlers.get(type) ?? [];
    this.handlers.set(type, [...list, handler]);
    return { removeHandler: () => this.remove(type, handler) };
  }

  /** Handlers that come or go meanwhile don't change who is called; one that fails doesn't stop the others. */
  fire(type: HandlerType, args: readonly unknown[] = []): void {
    checkType(type);
    const [operation, ...defaults] = handlerTypes[type];
    if (args.length !== defaults.length) {
      throw new EngineException(`Wrong number of parameters for common handler: ${fullName(type)}`);
    }
    for (const handler of this.handlers.get(type) ?? []) {
      try {
        handler[operation]?.(...args.map((arg, index) => arg ?? defaults[index]));
      } catch (failure) {
        Logger.get().exception(failure);
      }
    }
  }

  private remove(type: HandlerType, handler: Handler): void {
    const list = [...(this.handlers.get(type) ?? [])];
    const index = list.indexOf(handler);
    if (index >= 0) list.splice(index, 1);
    this.handlers.set(type, list);
  }
}

function fullName(type: HandlerType): string {
  const packages: Partial<Record<HandlerType, string>> = {
    TextChangeHandler: 'com.ombrix.widgets.client.common',
    DialogTabScrollHandler: 'com.ombrix.widgets.client.plugins.extensions',
  };
  return `${packages[type] ?? 'com.ombrix.client.sdk.callbacks'}.${type}`;
}

function checkType(type: string): void {
  if (!Object.hasOwn(handlerTypes, type)) throw new EngineException('Unsupported common handler type');
}
