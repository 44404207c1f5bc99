import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { filter } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { CoreStoreService } from '@core/state/core-store.service';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { PageComponent } from '@ui/page/page.component';

/** A page that only a client may stay on. */
@Component({
  selector: 'kx-member-page',
  imports: [LocationBackComponent, PageComponent],
  template: `
    <kx-page reportsScroll [heading]="header()" (scrollOffset)="scrollOffset.emit($event)">
      <ng-container back
        ><ng-content select="[back]"><kx-location-back /></ng-content
      ></ng-container>
      <ng-container corner><ng-content select="[corner]" /></ng-container>
      <ng-content />
    </kx-page>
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
