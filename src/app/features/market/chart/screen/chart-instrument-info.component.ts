import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { AppRoutes } from '@core/app-routes';
import { COMMON_ICONS } from '@core/tokens';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { InstrumentInfoComponent } from '@ui/instrument/instrument-info.component';
import type { InstrumentWithFeed } from '../driver/chart-source';

/** Names the instrument of a chart, and leads to another one. */
@Component({
  selector: 'kx-chart-instrument-info',
  imports: [IconButtonComponent, InstrumentInfoComponent],
  template: `
    <kx-instrument-info
      class="flex-1"
      [instrument]="instrumentFeed().instrument"
      [viewOnly]="viewOnly()"
      (instrumentAction)="showInstrumentSearch()"
    />
    @if (!viewOnly()) {
      <kx-icon-button
        color="medium"
        label="utils.search"
        [icon]="icons.search"
        (click)="showInstrumentSearch()"
      />
    }
  `,
  host: { class: 'flex items-center gap-2 py-1.5 pr-1 pl-4' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartInstrumentInfoComponent {
  readonly instrumentFeed = input.required<InstrumentWithFeed>();
  readonly viewOnly = input(false);
  protected readonly icons = inject(COMMON_ICONS);
  private readonly router = inject(Router);

  protected showInstrumentSearch(): void {
    void this.router.navigate([`/${AppRoutes.HOME}`]);
  }
}
