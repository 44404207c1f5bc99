import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonIcon } from '../elements/ion-icon';

/** How something has ended, in the middle of a page: a picture, the `h1` and what else there is to say. */
@Component({
  selector: 'kx-outcome',
  imports: [IonIcon],
  template: `
    <ion-icon aria-hidden="true" class="mb-2 size-24 shrink-0" [class]="pictureClass()" [src]="picture()" />
    <div class="text-2xl"><ng-content select="h1" /></div>
    <div class="text-medium empty:hidden"><ng-content /></div>
  `,
  host: { class: 'my-auto flex flex-col items-center gap-2 py-4 text-center text-balance' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OutcomeComponent {
  readonly picture = input.required<string>();
  /** Colours a picture that has no colours of its own. */
  readonly pictureClass = input('');
}
