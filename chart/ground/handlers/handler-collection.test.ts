/*
 * Checks that dispatch works on the list as it stood at the start, fills in defaults for null,
 * carries on after a throwing handler, and refuses wrong counts and types.
 */
import { BrowserDebugger, Logger } from '../log/logger';
import { ICommonHandlerCollection_Impl, type HandlerType } from './handler-collection';

// A handler's failure goes to the current logger, so one is set before anything is fired.
Logger.setLogger(new BrowserDebugger());

it('calls the handlers that were there when it began, whatever they do', () => {
  const collection = new ICommonHandlerCollection_Impl();
  const calls: unknown[][] = [];
  const handler = { onScroll: (...args: unknown[]) => void calls.push(args) };
  const once = collection.addHandler('MainContentScrollHandler', {
    onScroll() {
      once.removeHandler();
      throw new Error('mine');
    },
  });
  const registration = collection.addHandler('MainContentScrollHandler', handler);
  collection.addHandler('MainContentScrollHandler', handler);
  collection.fire('MainContentScrollHandler', [3, null]);
  // One handler registered twice is called twice.
  expect(calls).toEqual([
    [3, 0],
    [3, 0],
  ]);
  registration.removeHandler();
  collection.fire('MainContentScrollHandler', [1, 2]);
  // Removal took out just one of the two equal registrations, so one call is added: 2 + 1.
  expect(calls).toHaveLength(3);
  collection.fire('ResizeHandler', [1, 2]);
  expect(() => collection.fire('ResizeHandler', [1])).toThrow(
    'Wrong number of parameters for common handler: com.ombrix.client.sdk.callbacks.ResizeHandler',
  );
  expect(() => collection.fire('SharedCacheChangeHandler' as HandlerType)).toThrow(
    'Unsupported common handler',
  );
});
