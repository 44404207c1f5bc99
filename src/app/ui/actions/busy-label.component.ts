import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonSpinner } from '@ionic/angular/ion-spinner';
import { TranslatePipe } from '@ngx-translate/core';

/** What a button says, or a spinner while its work runs. A screen reader keeps the words. */
@Component({
  selector: 'kx-busy-label',
  imports: [IonSpinner, TranslatePipe],
  template: `
    <span [class.sr-only]="isBusy()">{{ label() | translate }}</span>
    @if (isBusy()) {
      <ion-spinner aria-hidden="true" class="size-6" />
    }
  `,
  host: { class: 'contents' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BusyLabelComponent {
  /** A translation key. */
  readonly label = input.required<string>();
  readonly isBusy = input.required<boolean>();
}
