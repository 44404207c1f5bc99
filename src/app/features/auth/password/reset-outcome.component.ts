import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ActivatedRoute, RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { PageComponent } from '@ui/page/page.component';

/** Closes a step of the reset: the link is on its way, or the password is set. */
@Component({
  selector: 'kx-reset-outcome',
  imports: [IonButton, PageComponent, RouterLink, TranslatePipe],
  template: `
    <kx-page plain [description]="texts + '.desc'" [heading]="texts + '.title'">
      <ion-button routerLink="/login">{{ 'lk2.password.reset.login' | translate }}</ion-button>
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ResetOutcomeComponent {
  protected readonly texts = `lk2.password.reset.${inject(ActivatedRoute).snapshot.url.at(-1)?.path}`;
}
