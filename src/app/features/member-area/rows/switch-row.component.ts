import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { IonToggle } from '@ionic/angular/ion-toggle';
import { TranslatePipe } from '@ngx-translate/core';

/** A switch that shows `checked` and nothing else: the client's change is only a wish, which its owner may grant. */
@Component({
  selector: 'kx-switch-row',
  imports: [IonToggle, TranslatePipe],
  template: `
    <ion-toggle
      #toggle
      class="w-full py-2.5"
      justify="space-between"
      [checked]="checked()"
      [disabled]="disabled()"
      (ionChange)="toggle.checked = checked(); switched.emit($event.detail.checked)"
    >
      <span class="flex flex-col whitespace-normal">
        <span class="font-medium">{{ label() | translate }}</span>
        <span class="text-sm text-medium">{{ explanation() | translate }}</span>
      </span>
    </ion-toggle>
  `,
  // what the row says stays readable while the switch can't be moved
  styles: `
    ion-toggle[aria-disabled='true'] {
      opacity: 1;
    }
    ion-toggle[aria-disabled='true']::part(track) {
      opacity: 0.5;
    }
  `,
  host: { class: 'flex px-4' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SwitchRowComponent {
  /** Translation keys. */
  readonly label = input.required<string>();
  readonly explanation = input.required<string>();
  readonly checked = input.required<boolean>();
  readonly disabled = input(false);
  readonly switched = output<boolean>();
}
