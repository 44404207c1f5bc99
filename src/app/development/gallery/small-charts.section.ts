/*
 * Draws a line chart and a ring on two canvases and can destroy both on request. The drawing waits
 * for the first render, because the canvases don't exist before it. The chart factory and the
 * ring's colours are injected, and the created charts are kept in a field so that the button can
 * reach them.
 */
import {
  ChangeDetectionStrategy,
  Component,
  type ElementRef,
  afterNextRender,
  inject,
  viewChild,
} from '@angular/core';
import type { Chart } from 'chart.js';
import { IonButton } from '@ionic/angular/ion-button';
import { CHART_COLORS, CHART_FACTORY } from '@ui/small-charts/chart-factory';
import { readCssVariable } from '@ui/small-charts/read-css-variable';

@Component({
  selector: 'kx-gallery-small-charts',
  imports: [IonButton],
  template: `
    <div class="mb-4 grid gap-4 sm:grid-cols-2">
      <div class="h-32"><canvas #line aria-label="A line" role="img"></canvas></div>
      <div class="h-40"><canvas #ring aria-label="Shares of a whole" role="img"></canvas></div>
    </div>
    <ion-button fill="outline" size="small" (click)="destroy()">Destroy the charts</ion-button>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SmallChartsSection {
  /**
   * A required query throws when it is read before the view exists, so neither canvas may be
   * touched in the constructor itself.
   */
  private readonly line = viewChild.required<ElementRef<HTMLCanvasElement>>('line');
  private readonly ring = viewChild.required<ElementRef<HTMLCanvasElement>>('ring');
  private readonly createChart = inject(CHART_FACTORY);
  private readonly colors = inject(CHART_COLORS);
  private charts: Chart[] = [];

  constructor() {
    // Runs once, after the next render, and only in a browser.
    afterNextRender(() => (this.charts = [this.drawLine(), this.drawRing()]));
  }

  protected destroy(): void {
    this.charts.forEach((chart) => chart.destroy());
    // Emptied so that a second press finds nothing to destroy.
    this.charts = [];
  }

  private drawLine(): Chart {
    // Each value also serves as its own label, which keeps both lists at seven entries. The axes
    // are hidden, so the labels don't show along them. With maintainAspectRatio off, the chart
    // fills the height of its parent.
    const values = [3, 4, 3.5, 5, 6, 5.5, 7];
    return this.createChart(this.line().nativeElement.getContext('2d')!, {
      type: 'line',
      data: {
        labels: values.map(String),
        datasets: [
          {
            data: values,
            fill: true,
            pointRadius: 0,
            borderWidth: 2,
            borderColor: readCssVariable(window, '--kx-theme-blue') ?? '',
            backgroundColor: readCssVariable(window, '--kx-theme-blue-lighter') ?? '',
          },
        ],
      },
      options: {
        maintainAspectRatio: false,
        scales: { x: { display: false }, y: { display: false } },
        plugins: { legend: { display: false }, datalabels: { display: false } },
      },
    });
  }

  private drawRing(): Chart {
    // The shares add up to 100, so Stocks with 60 takes 216 of the 360 degrees. The colours are
    // copied, which keeps the injected list apart from the chart's own.
    return this.createChart(this.ring().nativeElement.getContext('2d')!, {
      type: 'doughnut',
      data: {
        labels: ['Stocks', 'Gold', 'Cash'],
        datasets: [{ data: [60, 25, 15], backgroundColor: [...this.colors] }],
      },
      options: {
        maintainAspectRatio: false,
        plugins: { datalabels: { color: '#fff' }, legend: { position: 'right' } },
      },
    });
  }
}
