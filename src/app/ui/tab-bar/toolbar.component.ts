import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { MenuToolbarComponent } from './menu-toolbar.component';
import type { TabItem } from './menu.service';

/** The frame of a main screen: its page, and the tab bar over the page's end. */
@Component({
  selector: 'kx-toolbar',
  imports: [MenuToolbarComponent],
  template: `
    <ng-content />
    <kx-menu-toolbar class="absolute inset-x-0 bottom-0 z-10" [routes]="routes()" [selectedRoute]="route()" />
  `,
  styles: `
    :host {
      --kx-toolbar-height: calc(3.5rem + 1px + var(--ion-safe-area-bottom, 0px));
    }
  `,
  host: { class: 'relative flex min-h-0 flex-1 flex-col overflow-hidden' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToolbarComponent {
  readonly route = input.required<string>();
  readonly routes = input<readonly TabItem[]>([]);
}
