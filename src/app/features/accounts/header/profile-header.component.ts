import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { Router, RouterLink } from '@angular/router';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { combineLatest, filter, map, of, switchMap } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { ANALYTICS, COMMON_ICONS } from '@core/tokens';
import { selectCurrentAccountId, selectShownAccountId } from '@store/accounts/selectors';
import { IonIcon } from '@ui/elements/ion-icon';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { DecimalPipe } from '@ui/numbers/decimal.pipe';
import { ProfileHeaderService } from './profile-header.service';
import { UserProfileCardComponent } from './user-profile-card.component';

/** The strip at the top of home and hub: the ways in for a guest, name and money for a client. */
@Component({
  selector: 'kx-account-profile-header',
  imports: [DecimalPipe, IconButtonComponent, IonIcon, RouterLink, TranslatePipe, UserProfileCardComponent],
  templateUrl: './profile-header.component.html',
  host: { class: 'flex h-13 items-center justify-between gap-2 overflow-hidden pl-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ProfileHeaderComponent {
  /** Where the member area leads back to. */
  readonly origin = input<string>(AppRoutes.HOME);

  protected readonly service = inject(ProfileHeaderService);
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly memberArea = `/${AppRoutes.MEMBER_AREA}`;
  protected readonly identity = toSignal(this.service.sessionInfo$);
  protected readonly stat = toSignal(this.service.stat$);
  /** The name goes with its client, also where the header outlives a logout. */
  protected readonly profile = toSignal(
    this.service.sessionInfo$.pipe(
      switchMap(({ isGuest }) => (isGuest ? of(null) : this.service.userProfile$)),
    ),
  );
  private readonly analytics = inject(ANALYTICS);
  private readonly router = inject(Router);

  constructor() {
    // the equity comes from the positions, which every new connection and every step of a switch may drop
    const store = inject(Store);
    const accountId$ = combineLatest([
      store.select(selectShownAccountId),
      store.select(selectCurrentAccountId),
    ]).pipe(
      map(([shown]) => shown),
      filter(Boolean),
    );
    this.service.connectionReady$
      .pipe(
        switchMap(() => accountId$),
        takeUntilDestroyed(),
      )
      .subscribe((accountId) => this.service.loadPositions(accountId));
  }

  protected async register(): Promise<void> {
    void this.analytics.logClick('reg_button');
    await this.router.navigate([AppRoutes.REGISTER], { queryParams: { from: AppRoutes.HOME } });
  }

  protected async login(): Promise<void> {
    void this.analytics.logClick('login_button');
    await this.router.navigate([AppRoutes.LOGIN]);
  }

  protected async deposit(): Promise<void> {
    void this.analytics.logClick('deposit_header');
    this.service.depositProceed();
  }
}
