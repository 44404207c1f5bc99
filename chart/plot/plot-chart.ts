import type { ChartEnvironment } from '../model/environment';

/** What of a chart those parts need that answer the pointer: they tell its host, and have it drawn again. */
export interface PlotChart {
  readonly environment: ChartEnvironment;
  readonly picture: { invalidate(): void };
}
