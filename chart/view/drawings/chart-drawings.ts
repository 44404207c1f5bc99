import { ChartMode } from '../../ground/enums';
import { storedDrawings } from '../../model/settings/drawing-nodes';
import type { LateScripts } from '../late-scripts';
import type { XYChart } from '../panes/xy-chart';
import type { ToolsChart } from './main';

interface DrawnChart extends ToolsChart {
  readonly scripts: Pick<LateScripts, 'drawings'>;
  readonly allPanes: readonly XYChart[];
  readonly input: { catchUpDrawing(): void; letGoOfDrawings(): void };
}

/** Stored drawings wait so many milliseconds from one refusal of the tools' script to the next try. */
const RETRIES = [5_000, 30_000, 120_000];

/** Gives each pane its layer of drawings, as soon as the tools are there. A chart without drawings needs none. */
export class ChartDrawings {
  private hasAsked = false;
  private refusals = 0;
  private isDestroyed = false;

  constructor(private readonly chart: DrawnChart) {}

  /** For panes that are new. A script that failed is not asked for again at every rebuild. */
  loadDrawings(): void {
    const { allPanes, scripts, settings } = this.chart;
    const tools = scripts.drawings.exports;
    if (tools) for (const pane of allPanes) pane.drawings ??= tools.createLayer(pane, this.chart);
    else if (!this.hasAsked && allPanes.some(({ key }) => storedDrawings(settings, key).length))
      this.fetchTools();
  }

  fetchTools(): void {
    const { chart } = this;
    this.hasAsked = true;
    // another chart of the page may have brought them
    this.loadDrawings();
    if (chart.scripts.drawings.exports) return;
    void chart.scripts.drawings.load().then((tools) => {
      if (this.isDestroyed) return;
      this.loadDrawings();
      chart.picture.invalidate();
      if (tools) return chart.input.catchUpDrawing();
      if (chart.mode === ChartMode.CHART_MODE_DRAW) chart.setChartMode(ChartMode.CHART_MODE_NORMAL);
      const delay = RETRIES[this.refusals++];
      if (delay) setTimeout(() => this.askAgain(), delay);
    });
  }

  /** The panes go. */
  release(): void {
    for (const { drawings } of this.chart.allPanes) drawings?.release();
    this.chart.input.letGoOfDrawings();
  }

  destroy(): void {
    this.isDestroyed = true;
    this.release();
  }

  private askAgain(): void {
    this.hasAsked = false;
    if (!this.isDestroyed) this.loadDrawings();
  }
}
