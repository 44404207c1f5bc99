import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { HeaderComponent } from '@ui/header/header.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';

/** The title of copy trading. Its content stands at the right edge. */
@Component({
  selector: 'kx-main-header',
  imports: [HeaderComponent, LoggerPopDirective, TranslatePipe],
  template: `
    <kx-header kxLoggerPop>
      <div class="flex w-full flex-wrap items-center">
        <h1 class="flex-1 py-2 pl-3 text-left text-xl whitespace-nowrap">
          {{ 'tandix.header' | translate }}
        </h1>
        <div class="ml-auto flex items-center"><ng-content /></div>
      </div>
    </kx-header>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MainHeaderComponent {}
