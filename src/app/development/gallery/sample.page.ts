import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { commonIcons } from '@core/common-icons';
import { ModalController } from '@ionic/angular/modal-controller';
import { HeaderComponent } from '@ui/header/header.component';

@Component({
  selector: 'kx-gallery-sample',
  imports: [HeaderComponent],
  template: `
    <kx-header [leftIcon]="back">A page in a dialog</kx-header>
    <p class="flex-1 p-4">Whatever the caller puts here.</p>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SamplePage {
  private readonly modals = inject(ModalController);
  protected readonly back = { path: commonIcons.back, action: () => void this.modals.dismiss() };
}
