import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MenuToolbarComponent } from './menu-toolbar.component';
import { type TabItem, MenuService } from './menu.service';

/** The frame of a main screen: its page, and the tab bar over the page's end. */
@Component({
  selector: 'kx-toolbar',
  imports: [MenuToolbarComponent],
  template: `
    <ng-content />
    <kx-menu-toolbar
      class="absolute inset-x-0 bottom-0 z-10"
      [routes]="routes() ?? tabs()"
      [selectedRoute]="route()"
    />
  `,
  host: {
    class:
      'relative flex min-h-0 flex-1 flex-col overflow-hidden [--kx-toolbar-height:calc(3.5rem+1px+var(--ion-safe-area-bottom,0px))]',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ToolbarComponent {
  readonly route = input.required<string>();
  /** Left out, they are the tabs that this client may see. */
  readonly routes = input<readonly TabItem[]>();

  protected readonly tabs = toSignal(inject(MenuService).menuItems$, { requireSync: true });
}
