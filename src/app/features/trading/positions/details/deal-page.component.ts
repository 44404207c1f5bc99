import { ChangeDetectionStrategy, Component } from '@angular/core';
import { HeaderComponent } from '@ui/header/header.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';

/** The page of one deal: what is marked `back` stays on top, whatever becomes of the rest. */
@Component({
  selector: 'kx-deal-page',
  imports: [HeaderComponent, LoggerPopDirective],
  template: `
    <kx-header kxLoggerPop class="mx-auto w-full max-w-xl"><ng-content select="[back]" /></kx-header>
    <main class="min-h-0 flex-1 scroll-pb-24 overflow-auto">
      <div class="mx-auto flex min-h-full max-w-xl flex-col px-4"><ng-content /></div>
    </main>
  `,
  host: { class: 'ion-page bg-surface' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DealPageComponent {}
