import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import { selectIdentity } from '@core/state/selectors';
import { AuthService } from '@shell/session/auth.service';
import { HeaderComponent } from '@ui/header/header.component';
import { LoggerPopDirective } from '@ui/log-viewer/logger-pop.directive';

/** Where the app begins. */
@Component({
  selector: 'kx-home-screen',
  imports: [HeaderComponent, IonButton, LoggerPopDirective, RouterLink, TranslatePipe],
  template: `
    <kx-header kxLoggerPop><h1 class="text-center text-lg">Orvexa</h1></kx-header>
    <main class="mx-auto flex w-full max-w-md flex-1 flex-col justify-center gap-4 p-4">
      <ion-button expand="block" [routerLink]="chart">{{ 'components.home.chart' | translate }}</ion-button>
      @if (identity(); as identity) {
        @if (identity.isGuest) {
          <ion-button expand="block" fill="outline" [routerLink]="login">
            {{ 'components.login.title' | translate }}
          </ion-button>
        } @else {
          <ion-button expand="block" fill="outline" (click)="logout()">
            {{ 'components.home.logout' | translate }}
          </ion-button>
          <p class="text-center text-medium" role="status">
            {{ 'utils.connected.as' | translate: { login: identity.login } }}
          </p>
        }
      }
    </main>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class HomeScreenComponent {
  protected readonly chart = `/${AppRoutes.CHART}/${AppRoutes.PATH_VIEW}`;
  protected readonly login = `/${AppRoutes.LOGIN}`;
  protected readonly identity = inject(Store).selectSignal(selectIdentity);
  private readonly auth = inject(AuthService);

  protected logout(): void {
    this.auth.onLogout();
    void this.auth.navigateToAuthenticate();
  }
}
