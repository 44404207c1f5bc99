/*
 * Starts a broker and, in a process of its own, a crowd of clients, then waits for the one report
 * that they send back. The clients' work therefore stays out of the processor time measured here.
 */
import { fork } from 'node:child_process';
import { once } from 'node:events';
import { startBroker } from '../broker/broker';
import type { BenchOptions } from './measure';

interface Report {
  framesPerSecond: number;
  /** Median and 99th percentile, in milliseconds. */
  late: [number, number];
}

/** 200 instruments that tick ten times a second, to 50 clients: the local broker must not fall behind. */
export async function run({ smoke }: BenchOptions): Promise<void> {
  const [clients, instruments, seconds] = smoke ? [5, 50, 1] : [50, 200, 10];
  const broker = await startBroker({ pace: 100 });
  const listeners = fork(
    new URL('./clients/listeners.ts', import.meta.url),
    [broker.port, clients, instruments, seconds].map(String),
    { execArgv: ['--import', 'tsx'] },
  );
  const start = process.cpuUsage();
  const begun = performance.now();
  const [{ framesPerSecond, late }] = (await once(listeners, 'message')) as [Report];
  const { user, system } = process.cpuUsage(start);
  // Processor time comes in microseconds and the clock in milliseconds, so dividing by 10 makes a
  // percentage: 2,000,000 µs within 10,000 ms are 20 % of one core.
  const share = (user + system) / 10 / (performance.now() - begun);
  await broker.close();
  console.log(
    `  ${instruments} instruments to ${clients} clients: ${framesPerSecond.toFixed(1)} frames a second each, ` +
      `${late[0]} ms late (median), ${late[1]} ms (99 %), ${share.toFixed(0)} % of one core`,
  );
  if (!smoke && framesPerSecond < 9) throw new Error('The broker falls behind');
}
