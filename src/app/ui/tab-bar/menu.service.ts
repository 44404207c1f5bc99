/*
 * Decides which tabs the client sees and whether the bar that shows them is on screen. Both
 * answers are streams, built from the store and from the shared scroll state, and each first emits
 * when both of its sources have. The jurisdiction is read only while the tabs are being worked
 * out, so a change of it alone has no effect until one of the two store selections emits.
 */
import { Injectable, inject } from '@angular/core';
import { Store } from '@ngrx/store';
import { type Observable, combineLatest, map } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { AppService } from '@core/app.service';
import { selectIdentity } from '@core/state/selectors';
import { COMMON_ICONS } from '@core/tokens';
import { selectHasIncompleteStep } from '@store/verification/selectors';
import { GlobalScrollService, ScrollDirection } from '../scroll/global-scroll.service';

export interface TabItem {
  /** Path segments to go to. */
  route: readonly string[];
  /** What the tab is known by. */
  path: string;
  /** A translation key. */
  name: string;
  /** Address of the picture. */
  icon: string | undefined;
}

@Injectable({ providedIn: 'root' })
export class MenuService {
  private readonly app = inject(AppService);
  private readonly icons = inject(COMMON_ICONS);
  /**
   * The store and the scroll service must stand above the streams, whose initialisers already use
   * them.
   */
  private readonly store = inject(Store);
  private readonly scrolling = inject(GlobalScrollService);

  /** The tabs that this client may see. */
  readonly menuItems$: Observable<TabItem[]> = combineLatest([
    this.store.select(selectIdentity),
    this.store.select(selectHasIncompleteStep),
  ]).pipe(
    map(([identity, hasIncompleteStep]) => {
      // False without an identity, so a client who isn't known yet gets no verification tab.
      const isMember = !!identity && !identity.isGuest && identity.isLK2;
      return [
        this.tab([AppRoutes.HOME]),
        this.tab([AppRoutes.PORTFOLIO]),
        ...(this.app.getJurisdiction() === 'BZ' ? [this.tab([AppRoutes.COPY, AppRoutes.COPY_OVERVIEW])] : []),
        ...(isMember && hasIncompleteStep ? [this.verificationTab()] : []),
        this.tab([AppRoutes.MORE]),
      ];
    }),
  );

  /** False while the client scrolls on above the end of a page. */
  readonly toolbarDisplay$: Observable<boolean> = combineLatest([
    this.scrolling.getBottomReachedObs(),
    this.scrolling.getScrollDirectionObs(),
  ]).pipe(map(([bottomReached, direction]) => bottomReached || direction !== ScrollDirection.AFTER));

  /**
   * The first segment names the tab: it serves as the path, the end of the translation key and the
   * key of the icon. The copy tab, with two segments, is thus known by AppRoutes.COPY.
   */
  private tab(route: [string, ...string[]]): TabItem {
    const [path] = route;
    return { route, path, name: 'menu.toolbar.' + path, icon: this.icons[path] };
  }

  private verificationTab(): TabItem {
    // The order matters: the spread gives route and path, and the name and icon after it replace
    // the usual ones.
    return {
      ...this.tab([AppRoutes.VERIFICATION_STEPS]),
      name: 'lk2.verification.center.menu',
      icon: this.icons.icon_verification,
    };
  }
}
