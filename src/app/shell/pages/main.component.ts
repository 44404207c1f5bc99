import { ChangeDetectionStrategy, Component, signal } from '@angular/core';
import { RouterOutlet } from '@angular/router';
import { LoaderComponent } from '@ui/status/loader.component';

/** The place of all screens. The first one may have to wait until somebody is logged in. */
@Component({
  selector: 'kx-main',
  imports: [LoaderComponent, RouterOutlet],
  // by this id the kit finds what a dialog hides from screen readers
  template: `
    <div class="contents" id="ion-view-container-root">
      <router-outlet (activate)="isEmpty.set(false)" />
      @if (isEmpty()) {
        <kx-loader class="m-auto" />
      }
    </div>
  `,
  host: { class: 'flex size-full' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MainComponent {
  protected readonly isEmpty = signal(true);
}
