/*
 * Wraps the chart frame for use as a modal and turns its two buttons into actions on a subject
 * that the opener supplies. It also loads the instrument again whenever clientReady is dispatched.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Actions, ofType } from '@ngrx/effects';
import { type Subject, withLatestFrom } from 'rxjs';
import { clientReady } from '@core/state/actions';
import { BackButtonComponent } from '@ui/back/back-button.component';
import { ChartModalAction } from '../chart-keys';
import { ChartStoreService } from '../chart-store.service';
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
  /**
   * Belongs to the opener: this component only calls next on it, and never completes it or closes
   * itself.
   */
  readonly modalAction = input.required<Subject<ChartModalAction>>();
  protected readonly actions = ChartModalAction;

  constructor() {
    // withLatestFrom makes clientReady the only trigger: a change of the pair alone loads nothing,
    // and a clientReady that comes before the first pair is dropped.
    const chart = inject(ChartStoreService);
    // whoever opened this has loaded the instrument, but a broken line takes the answer along
    inject(Actions)
      .pipe(ofType(clientReady), withLatestFrom(chart.symbolFeedPair$), takeUntilDestroyed())
      .subscribe(([, pair]) => chart.loadActiveInstrument(pair));
  }
}
