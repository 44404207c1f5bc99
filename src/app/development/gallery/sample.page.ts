/*
 * A small page with a header and one line of text, used as the content of a dialog.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { commonIcons } from '@core/common-icons';
import { HeaderComponent } from '@ui/header/header.component';
import { injectClose } from '@ui/modal/own-modal';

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
  private readonly close = injectClose();
  /**
   * The back icon closes the dialog without passing a value.
   */
  protected readonly back = { path: commonIcons.back, action: () => this.close() };
}
