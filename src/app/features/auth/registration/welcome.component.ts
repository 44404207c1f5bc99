/*
 * Greets a client after registration with texts chosen by remote configuration and jurisdiction,
 * then leads him to the home page. The jurisdiction comes from the credentials that the
 * registration service still holds, so they must outlive the loading of the texts and are cleared
 * when this component goes.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { catchError, from, map, of } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { ANALYTICS, COMMON_ICONS, REMOTE_CONFIG } from '@core/tokens';
import { PageComponent } from '@ui/page/page.component';
import { OutcomeComponent } from '@ui/status/outcome.component';
import { MultilinePipe } from '@ui/text/markup.pipes';
import { Lk1RegistrationService } from './lk1-registration.service';
import { welcomeTexts } from './model';

/**
 * The button stands outside the condition on the texts, so the client can go on while they load or
 * when there are none.
 */
@Component({
  selector: 'kx-welcome',
  imports: [IonButton, MultilinePipe, OutcomeComponent, PageComponent, TranslatePipe],
  template: `
    <kx-page plain>
      @if (details(); as keys) {
        <kx-outcome [picture]="logo">
          <h1>{{ keys.company | translate }}</h1>
          <div [innerHTML]="keys.text | translate | kxMultiline"></div>
        </kx-outcome>
      }
      <ion-button actions (click)="getStarted()">{{
        'components.register.welcome.button' | translate
      }}</ion-button>
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class WelcomeComponent {
  private readonly analytics = inject(ANALYTICS);
  private readonly router = inject(Router);
  private readonly service = inject(Lk1RegistrationService);
  protected readonly logo = inject(COMMON_ICONS).logo;
  /**
   * The catch comes before the map, so a failed setting still reaches welcomeTexts, as undefined.
   * The jurisdiction is read when the setting arrives, not when the component is made.
   */
  protected readonly details = toSignal(
    from(inject(REMOTE_CONFIG).getValue('translation.registration.welcome')).pipe(
      catchError(() => of(undefined)),
      map((setting) => welcomeTexts(setting, this.service.registrationCredentials$.value?.jurisdiction)),
    ),
  );

  constructor() {
    // Tied to destruction and not to the button, so the credentials are also dropped when the
    // client leaves another way.
    inject(DestroyRef).onDestroy(() => this.service.clearCredentials());
  }

  protected getStarted(): void {
    // Neither promise is awaited: the navigation starts without waiting for the click to be
    // logged.
    void this.analytics.logClick('register_welcome');
    void this.router.navigate([AppRoutes.HOME]);
  }
}
