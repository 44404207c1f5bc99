import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';

/** What a button says, or a spinner while its work runs. The words keep their room, and a screen reader keeps them. */
@Component({
  selector: 'kx-busy-label',
  imports: [IonSpinner, TranslatePipe],
  template: `
    <span [class.opacity-0]="isBusy()"
      ><ng-content>{{ label() | translate }}</ng-content></span
    >
    @if (isBusy()) {
      <ion-spinner aria-hidden="true" class="absolute size-6" />
    }
  `,
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BusyLabelComponent {
  /** A translation key. Content takes its place. */
  readonly label = input('');
  readonly isBusy = input.required<boolean>();
}
