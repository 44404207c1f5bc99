/*
 * Shows the positions of a portfolio as a ring beside a legend. Both are fed by the same computed
 * list, which adds a label and a colour to each position, so a colour in the ring and its legend
 * entry cannot drift apart.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type InvestmentPosition, shareLabels } from '@store/advice/model';
import { CHART_COLORS } from '@ui/small-charts/chart-factory';
import { DoughnutComponent } from './doughnut.component';

/** What a portfolio holds: a doughnut and its legend. */
@Component({
  selector: 'kx-portfolio-wrapper-chart',
  imports: [DoughnutComponent, TranslatePipe],
  template: `
    @if (name(); as name) {
      <h2 class="mb-3 text-1.5xl">{{ 'vexoadv.' + name + '.name' | translate }}</h2>
    }
    <div class="grid grid-cols-[repeat(auto-fit,minmax(12ch,1fr))] items-center gap-3">
      <kx-portfolio-chart [data]="segments()" />
      <ul class="flex flex-col gap-1">
        @for (segment of segments(); track segment) {
          <li class="text-sm">
            <span class="dot rounded-full" [style.background]="segment.color"></span>
            <span class="truncate font-semibold">{{ segment.instrument }}</span>
            <span>{{ segment.label }}</span>
            @if (segment.instrumentDescription; as description) {
              <span class="description truncate text-xs text-medium">{{ description }}</span>
            }
          </li>
        }
      </ul>
    </div>
  `,
  styleUrl: './composition.component.css',
  host: { class: 'kx-card block p-4' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class CompositionComponent {
  readonly data = input.required<readonly InvestmentPosition[]>();
  /** The portfolio's, for a heading. */
  readonly name = input<string>();

  private readonly colors = inject(CHART_COLORS);

  protected readonly segments = computed(() => {
    // The labels are worked out from all volumes at once, since a share depends on the whole. They
    // are matched to the positions by index, so the order must stay the same.
    const labels = shareLabels(this.data().map(({ volume }) => volume));
    // Colours start over when the palette runs out: with 5 colours, index 6 takes colour 1. An
    // empty palette gives undefined, which Segment allows.
    return this.data().map((position, index) => ({
      ...position,
      label: labels[index] ?? '',
      color: this.colors[index % this.colors.length],
    }));
  });
}
