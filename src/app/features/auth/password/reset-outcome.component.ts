/*
 * Draws one outcome page for several routes, with texts and picture chosen by the last segment of
 * the route's URL. The choice is made once, on creation.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { PageComponent } from '@ui/page/page.component';
import { OutcomeComponent } from '@ui/status/outcome.component';

/** Closes a step of the reset: the link is on its way, or the password is set. */
@Component({
  selector: 'kx-reset-outcome',
  imports: [IonButton, OutcomeComponent, PageComponent, RouterLink, TranslatePipe],
  template: `
    <kx-page plain>
      <kx-outcome [picture]="look.picture" [pictureClass]="look.color">
        <h1>{{ texts + '.title' | translate }}</h1>
        <p>{{ texts + '.desc' | translate }}</p>
      </kx-outcome>
      <ion-button actions routerLink="/login">{{ 'lk2.password.reset.login' | translate }}</ion-button>
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResetOutcomeComponent {
  /**
   * Read from the snapshot, so a later change of the URL would not alter an existing instance.
   */
  private readonly step = inject(ActivatedRoute).snapshot.url.at(-1)?.path;
  /**
   * The segment becomes part of the translation key: `check` gives
   * `lk2.password.reset.check.title`. A new path for this page therefore needs texts under its own
   * name.
   */
  protected readonly texts = `lk2.password.reset.${this.step}`;
  /**
   * Any step other than `check` gets the look of success.
   */
  protected readonly look =
    this.step === 'check'
      ? { picture: 'assets/icons/envelope.svg', color: 'text-primary' }
      : { picture: 'assets/icons/completed.svg', color: 'text-success' };
}
