import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { Subject } from 'rxjs';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { ChartModalAction } from '../chart-keys';
import { ChartFrameComponent } from './chart-frame.component';

/** The chart over another screen, which decides what its buttons do. */
@Component({
  selector: 'kx-chart-modal-wrapper',
  imports: [BackButtonComponent, ChartFrameComponent],
  template: `
    <kx-chart-frame [viewOnly]="true" (newPosition)="modalAction().next(actions.NEWORDER)">
      <kx-back-button [label]="backButton().text" (click)="modalAction().next(actions.CLOSE)" />
    </kx-chart-frame>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChartModalWrapperComponent {
  readonly backButton = input.required<{ text: string }>();
  readonly modalAction = input.required<Subject<ChartModalAction>>();
  protected readonly actions = ChartModalAction;
}
