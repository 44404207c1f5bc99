/*
 * Shows the confirmation after a seminar registration: a picture, a translated header and body,
 * and a button that leads to the root route. It takes no inputs and keeps no state of the form, so
 * it can be opened by its route alone. The body is bound as HTML, so that markup coming out of the
 * multiline pipe takes effect instead of being printed as text.
 */
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { PageComponent } from '@ui/page/page.component';
import { OutcomeComponent } from '@ui/status/outcome.component';
import { MultilinePipe } from '@ui/text/markup.pipes';

@Component({
  selector: 'kx-seminar-success-modal',
  imports: [IonButton, MultilinePipe, OutcomeComponent, PageComponent, RouterLink, TranslatePipe],
  template: `
    <kx-page plain>
      <kx-outcome [picture]="picture">
        <h1>{{ 'seminar.predef.form.success.header' | translate }}</h1>
        <div [innerHTML]="'seminar.predef.form.success.body' | translate | kxMultiline"></div>
      </kx-outcome>
      <ion-button actions routerLink="/">{{ 'seminar.predef.form.success.button' | translate }}</ion-button>
    </kx-page>
  `,
  host: { class: 'flex min-h-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SeminarSuccessComponent {
  protected readonly picture = inject(COMMON_ICONS).seminar_success;
}
