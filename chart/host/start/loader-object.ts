import type { IChart } from '../../api';

export type CreateChart = (element: unknown) => IChart | null;

/** The loader as the engine sees it. */
export interface LoaderObject {
  readonly window: typeof globalThis;
  readonly document: Document;
  /** An answer code other than 200 is an HTTP status, or -1 for a request that was cut off. */
  loadFile(name: string, callback: (code: number, text: string) => void): void;
  /** Set by the engine as soon as it can make charts. */
  apiCreateChart?: CreateChart;
  /** Answers the charts that were asked for too early. */
  apiReady?(): void;
  ready?(): void;
  /** The engine can't start; the loader calls `askAgain` when the next chart is asked for. */
  failed?(askAgain: () => void): void;
}
