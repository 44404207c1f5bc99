/*
 * Lays out an auth screen: a header with the way back and a slot for more, and below it a column
 * that scrolls by itself while the header stays in place. The screen's own content is projected
 * under the title and the description, each of which takes up no room when it isn't given.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import { NavigateBackComponent, type NavigateBackModel } from '@ui/back/navigate-back.component';
import { HeaderComponent } from '@ui/header/header.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';

export const backToLogin: NavigateBackModel = {
  text: 'components.app.pathToLogin',
  defaultRoute: AppRoutes.LOGIN,
};

/** The frame of the screens around the login: a way back, a title and one column. Texts are translation keys. */
@Component({
  selector: 'kx-auth-page',
  imports: [HeaderComponent, LoggerPopDirective, NavigateBackComponent, TranslatePipe],
  template: `
    <kx-header kxLoggerPop>
      <div class="flex items-center justify-between">
        @if (back(); as way) {
          <kx-navigate-back [data]="way" />
        }
        <ng-content select="[slot=header]" />
      </div>
    </kx-header>
    <div class="min-h-0 flex-1 overflow-x-hidden overflow-y-auto">
      <main class="mx-auto flex min-h-full max-w-md flex-col gap-4 p-4">
        @if (header(); as key) {
          <h1 class="text-2xl">{{ key | translate }}</h1>
        }
        @if (description(); as key) {
          <p class="-mt-2 text-medium">{{ key | translate }}</p>
        }
        <ng-content />
      </main>
    </div>
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col bg-surface' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AuthPageComponent {
  /**
   * Left out, it leads to the login. A screen that wants no way back has to pass null: undefined
   * would bring the default only where the input isn't bound at all.
   */
  readonly back = input<NavigateBackModel | null>(backToLogin);
  /**
   * An empty string counts as no title, and the heading is not rendered. The same holds for the
   * description.
   */
  readonly header = input<string>();
  readonly description = input<string>();
}
