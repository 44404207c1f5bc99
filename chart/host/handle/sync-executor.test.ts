/*
 * Pins down the queue of SyncExecutor with tasks whose ends the test calls itself.
 */
import { BrowserDebugger, Logger } from '../../ground/log/logger';
import { SyncExecutor, type Task } from './sync-executor';

// The failing task makes the executor call Logger.get().
Logger.setLogger(new BrowserDebugger());

it('runs one task at a time, each key once', () => {
  const executor = new SyncExecutor();
  const order: string[] = [];
  const ends: (() => void)[] = [];
  const later =
    (name: string): Task =>
    (done) => {
      order.push(name);
      ends.push(done);
    };
  executor.add('load', later('a'));
  executor.add('load', later('dropped'));
  executor.add(undefined, () => {
    order.push('fails');
    throw new Error();
  });
  executor.add('more', (done) => {
    order.push('at once');
    done();
    done();
  });
  // Dropped because its key still waits in the queue, behind the running 'a'.
  executor.add('more', later('dropped'));
  executor.add(undefined, later('b'));
  expect(order).toEqual(['a']);

  ends[0]!();
  expect(order).toEqual(['a', 'fails', 'at once', 'b']);
  // A second end of 'a' must not resume the queue while 'b' is at work.
  ends[0]!();
  executor.add('load', later('c'));
  expect(order).toHaveLength(4);
  ends[1]!();
  expect(order.at(-1)).toBe('c');
});
