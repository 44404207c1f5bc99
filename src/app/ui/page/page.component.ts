import { ChangeDetectionStrategy, Component } from '@angular/core';
import { HeaderComponent } from '../header/header.component';
import { LoggerPopDirective } from '../log-viewer/logger-pop.directive';

/** A screen of one column: the way `back` and the `corner` across from it, what scrolls, and the `actions` that stay under it. */
@Component({
  selector: 'kx-page',
  imports: [HeaderComponent, LoggerPopDirective],
  template: `
    <kx-header kxLoggerPop>
      <div class="flex items-center justify-between">
        <div class="min-w-0"><ng-content select="[back]" /></div>
        <ng-content select="[corner]" />
      </div>
    </kx-header>
    <main class="flex min-h-0 flex-1 flex-col overflow-auto bg-ground">
      <div class="mx-auto flex w-full max-w-xl flex-1 flex-col gap-4 p-4"><ng-content /></div>
    </main>
    <footer class="bg-ground">
      <div class="mx-auto flex w-full max-w-xl flex-col gap-2 p-4 empty:hidden">
        <ng-content select="[actions]" />
      </div>
    </footer>
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class PageComponent {}
