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
      <div class="flex w-full items-center">
        <h1 class="min-w-0 flex-1 truncate pl-3 text-left text-xl">{{ 'tandix.header' | translate }}</h1>
        <ng-content />
      </div>
    </kx-header>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MainHeaderComponent {}
