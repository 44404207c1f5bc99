/*
 * Draws the tabs it is given as buttons, and slides the bar out of sight when MenuService says so.
 * The bar stays in the page when moved away, so a button reached by keyboard brings it back.
 * Pressing a tab navigates, unless it is the selected one; presses on that are counted and can
 * open the log.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { IonIcon } from '../elements/ion-icon';
import { LogsModalService, TAPS_FOR_THE_LOG } from '../log-viewer/logs-modal.service';
import { MenuService, type TabItem } from './menu.service';

@Component({
  selector: 'kx-menu-toolbar',
  imports: [IonIcon, TranslatePipe],
  template: `
    <nav
      class="border-t border-line bg-surface pb-(--ion-safe-area-bottom) transition-transform duration-500 has-focus-visible:translate-y-0"
      [attr.aria-label]="'menu.toolbar.name' | translate"
      [class.translate-y-full]="!displayed()"
    >
      <!-- the names of five tabs don't fit beside one another in large letters -->
      <div
        class="kx-column flex h-14"
        [class]="routes().length > 4 ? 'text-[length:min(0.75rem,3.6vw)]/4' : 'text-xs'"
      >
        @for (tab of routes(); track tab.path) {
          <button
            type="button"
            class="flex min-w-0 flex-auto flex-col items-center justify-center gap-0.5 text-medium -outline-offset-2 aria-[current]:font-semibold aria-[current]:text-primary"
            [attr.aria-current]="tab.path === selectedRoute() ? 'page' : null"
            (click)="press(tab)"
          >
            <ion-icon aria-hidden="true" class="kx-icon kx-icon-lg" [src]="tab.icon" />
            <span class="max-w-full truncate px-0.5">{{ tab.name | translate }}</span>
          </button>
        }
      </div>
    </nav>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MenuToolbarComponent {
  readonly routes = input<readonly TabItem[]>([]);
  readonly selectedRoute = input<string>();

  /**
   * The stream has to emit on subscription, or toSignal throws here; both scroll streams behind it
   * therefore need a current value.
   */
  protected readonly displayed = toSignal(inject(MenuService).toolbarDisplay$, { requireSync: true });
  private readonly router = inject(Router);
  private readonly logs = inject(LogsModalService);
  private taps = { path: '', count: 0 };

  protected press({ path, route }: TabItem): void {
    // Compared by path alone: pressing the selected tab doesn't navigate, whatever the rest of its
    // route.
    if (path !== this.selectedRoute()) {
      void this.router.navigate([...route]);
      return;
    }
    // Two presses on the selected tab give 1, then 2; a press on a different tab once that is
    // selected starts at 1 again. Merely visiting another tab in between doesn't reset the count.
    this.taps = { path, count: this.taps.path === path ? this.taps.count + 1 : 1 };
    if (this.taps.count % TAPS_FOR_THE_LOG === 0) this.logs.showLogs().subscribe();
  }
}
