import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { BackButtonComponent } from './back-button.component';
import { injectStepBack } from './step-back';

export interface NavigateBackModel {
  /** A translation key. */
  text: string;
  /** Where to go when there is no page to go back to. */
  defaultRoute: string;
}

@Component({
  selector: 'kx-navigate-back',
  imports: [BackButtonComponent],
  template: `<kx-back-button [label]="data().text" (click)="stepBack(data().defaultRoute)" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NavigateBackComponent {
  readonly data = input<NavigateBackModel>({ text: 'Back', defaultRoute: 'watchlists' });
  protected readonly stepBack = injectStepBack();
}
