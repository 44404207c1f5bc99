import type { XYChart } from '../panes/xy-chart';

/** Adds the layers of one indicator to a pane. `path` is that of the indicator's own settings. */
export type BuildIndicator = (pane: XYChart, path: string) => void;

/** By id. */
export const indicators: ReadonlyMap<string, BuildIndicator> = new Map<string, BuildIndicator>();
