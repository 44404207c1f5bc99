import { ChangeDetectionStrategy, Component } from '@angular/core';
import { commonIcons } from '@core/common-icons';
import { HeaderComponent } from '../header/header.component';

@Component({
  selector: 'kx-gallery',
  imports: [HeaderComponent],
  template: `
    <kx-header [leftIcon]="back" [rightIcon]="back">Gallery</kx-header>
    <main class="flex-1 overflow-auto p-4">…</main>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class GalleryPage {
  protected readonly back = { path: commonIcons.back, action: () => history.back() };
}
