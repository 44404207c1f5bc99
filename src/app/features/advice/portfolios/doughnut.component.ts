/*
 * Draws the given segments on a canvas as a still doughnut chart, without animation or events. The
 * drawing happens in an effect that runs after rendering, when the canvas exists, and starts
 * afresh for each new list. The canvas is hidden from screen readers, so the content must also
 * stand as text nearby, as in the legend.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  afterRenderEffect,
  inject,
  input,
  viewChild,
} from '@angular/core';
import { CHART_FACTORY } from '@ui/small-charts/chart-factory';

/** As a part of the ring. */
const SLIVER = 0.05;
/** Wide enough for a label on the narrowest phone. */
const RING = { cutout: '35%' };

/**
 * The volumes may be in any unit, as the arcs and the sliver test depend only on their
 * proportions.
 */
export interface Segment {
  readonly volume: number;
  readonly label: string;
  readonly color: string | undefined;
}

@Component({
  selector: 'kx-portfolio-chart',
  template: `<canvas #canvas aria-hidden="true" class="absolute size-full"></canvas>`,
  host: { class: 'relative block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DoughnutComponent {
  readonly data = input.required<readonly Segment[]>();

  private readonly canvas = viewChild.required<ElementRef<HTMLCanvasElement>>('canvas');

  constructor() {
    const draw = inject(CHART_FACTORY);
    afterRenderEffect((onCleanup) => {
      const segments = this.data();
      const context = this.canvas().nativeElement.getContext('2d');
      if (!context) return;
      const whole = segments.reduce((sum, { volume }) => sum + volume, 0);
      // With volumes 60, 37 and 3 the whole is 100 and the limit 5, so only the third is a sliver.
      // Exactly 5 would not be one.
      const isSliver = (index: number) => (segments[index]?.volume ?? 0) < SLIVER * whole;
      const chart = draw(context, {
        type: 'doughnut',
        data: {
          datasets: [
            {
              data: segments.map(({ volume }) => volume),
              backgroundColor: segments.map(({ color }) => color),
              borderWidth: 0,
            },
          ],
        },
        options: {
          animation: false,
          ...RING,
          events: [],
          maintainAspectRatio: false,
          plugins: {
            legend: { display: false },
            tooltip: { enabled: false },
            datalabels: {
              color: '#ffffff',
              font: { weight: 600, size: 9 },
              // a sliver's label lies over its neighbours: at the rim it keeps clear of theirs
              anchor: ({ dataIndex }) => (isSliver(dataIndex) ? 'end' : 'center'),
              // From the outer edge, 'start' points back towards the centre, so the label stays on
              // the ring.
              align: ({ dataIndex }) => (isSliver(dataIndex) ? 'start' : 'center'),
              offset: 0,
              padding: 2,
              formatter: (_, { dataIndex }) => segments[dataIndex]?.label,
            },
          },
        },
      });
      // Chart.js refuses a canvas that still carries a chart. The cleanup runs before the next
      // drawing and when the component goes.
      onCleanup(() => chart.destroy());
    });
  }
}
