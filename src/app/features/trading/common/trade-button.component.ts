import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import type { Observable } from 'rxjs';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';

/** Sends a request that moves money, and takes no second tap while it runs. Without content it says "Confirm". */
@Component({
  selector: 'kx-trade-button',
  imports: [BusyLabelComponent, IonButton, ProcessingActionDirective, TranslatePipe],
  template: `
    <ion-button
      #request="kxProcessing"
      expand="block"
      [attr.fill]="fill()"
      [color]="color()"
      [disabled]="disabled()"
      [kxProcessingAction]="action()"
    >
      <kx-busy-label [isBusy]="request.isBusy()"
        ><ng-content>{{ 'utils.confirm' | translate }}</ng-content></kx-busy-label
      >
    </ion-button>
    @if (failure()) {
      <p class="pt-3 text-center text-sm text-danger" role="alert">{{ failure() }}</p>
    }
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TradeButtonComponent {
  readonly action = input.required<() => Promise<unknown> | Observable<unknown>>();
  readonly color = input('primary');
  readonly fill = input<'solid' | 'outline'>('solid');
  readonly disabled = input(false);
  /** Why the last try came to nothing, ready to show. */
  readonly failure = input<string | null>();
}
