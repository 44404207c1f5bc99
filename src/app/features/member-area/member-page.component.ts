import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { filter } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { CoreStoreService } from '@core/state/core-store.service';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { HeaderComponent } from '@ui/header/header.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';
import { ScrollDirective } from '@ui/scroll/scroll.directive';

/** The frame of the member area's screens: a way back, a title and one column. */
@Component({
  selector: 'kx-member-page',
  imports: [HeaderComponent, LocationBackComponent, LoggerPopDirective, ScrollDirective, TranslatePipe],
  template: `
    <kx-header kxLoggerPop>
      <div class="flex items-center justify-between gap-2 overflow-hidden">
        <ng-content select="[slot=header]"><kx-location-back /></ng-content>
      </div>
    </kx-header>
    <main
      kxScroll
      kxScrollVirtual
      class="min-h-0 flex-1 overflow-x-hidden overflow-y-auto pb-(--ion-safe-area-bottom)"
      (scrollOffset)="scrollOffset.emit($event)"
    >
      <div class="mx-auto flex min-h-full max-w-xl flex-col gap-4 p-4">
        @if (header(); as key) {
          <h1 class="text-2xl">{{ key | translate }}</h1>
        }
        <ng-content />
      </div>
    </main>
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class MemberPageComponent {
  /** A translation key. */
  readonly header = input<string>();
  /** Otherwise the end of the session leads to the login screen: no setting and no code is left to a guest. */
  readonly outlastsSession = input(false);
  readonly scrollOffset = output<number>();

  constructor() {
    const router = inject(Router);
    inject(CoreStoreService)
      .isGuest$.pipe(
        filter((isGuest) => isGuest && !this.outlastsSession() && !router.currentNavigation()),
        takeUntilDestroyed(),
      )
      .subscribe(
        () =>
          void router.navigate([AppRoutes.LOGIN], {
            queryParams: { redirectURL: router.url },
            replaceUrl: true,
          }),
      );
  }
}
