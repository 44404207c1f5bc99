/*
 * Lists the verification steps with icon, status and, where something can be done, a button. The
 * rows are computed from the view in the store, which `refreshSteps` asks to have loaded as the
 * screen opens. The template hands `proceed` and the row to a directive; `proceed` then launches
 * the identity service or leads to the screen for the e-mail code. No result is kept here: a
 * changed step shows when the store's view changes.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { Router } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, catchError } from 'rxjs';
import { AppRoutes } from '@core/app-routes';
import { ProfileApi } from '@core/rest/apis';
import type { VerificationStep } from '@core/rest/profile';
import { selectVerificationStepsView } from '@store/verification/selectors';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { LocationBackComponent } from '@ui/back/location-back.component';
import { IonIcon } from '@ui/elements/ion-icon';
import { RowGroupComponent } from '@ui/lists/row-group.component';
import { PageComponent } from '@ui/page/page.component';
import { ToolbarComponent } from '@ui/tab-bar/toolbar.component';
import { centreIcon, statusText, stepActionable } from './steps';
import { injectLaunch } from './sumsub.service';
import { refreshSteps } from './refresh-steps';

/** The verification centre: every step, and the way into those that can be done now. */
@Component({
  selector: 'kx-verification-steps',
  imports: [
    IonButton,
    IonIcon,
    LocationBackComponent,
    PageComponent,
    ProcessingActionDirective,
    RowGroupComponent,
    ToolbarComponent,
    TranslatePipe,
  ],
  template: `
    <kx-toolbar route="verification-steps">
      <kx-page class="pb-(--kx-toolbar-height)" heading="lk2.verification.center.header">
        <kx-location-back back />
        <kx-row-group class="empty:hidden">
          @for (row of rows(); track row.step.name) {
            <section
              class="flex flex-wrap items-center gap-3 px-4 py-3"
              [kxProcessingAction]="proceed"
              [kxProcessingData]="row"
            >
              <ion-icon
                aria-hidden="true"
                class="size-7 shrink-0"
                [class]="row.icon.color"
                [src]="row.icon.src"
              />
              <div class="min-w-0 flex-[1_1_10ch]">
                <h2>{{ row.step.title }}</h2>
                <p class="text-sm text-medium">{{ row.step.description }}</p>
                @if (row.status) {
                  <p class="sr-only">{{ row.status | translate }}</p>
                }
              </div>
              @if (row.isActionable) {
                <ion-button class="ml-auto!" fill="outline" size="small">{{ row.step.button }}</ion-button>
              }
            </section>
          }
        </kx-row-group></kx-page
      >
    </kx-toolbar>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class VerificationStepsComponent {
  private readonly store = inject(Store);
  private readonly router = inject(Router);
  private readonly profile = inject(ProfileApi);
  /**
   * Has to be called while the component is being constructed, since it injects. It also takes
   * this screen's `DestroyRef`, so leaving the screen ends the wait for a result.
   */
  private readonly launch = injectLaunch();
  private readonly view = this.store.selectSignal(selectVerificationStepsView);
  /**
   * Undefined until the view is there, and then the list stays empty. Icon, text and button of a
   * row come from the same step and metadata, so a locked step can't show a button beside its
   * lock.
   */
  protected readonly rows = computed(() => {
    const view = this.view();
    return view?.steps.map((step) => ({
      step,
      icon: centreIcon(step, view.metadata),
      status: statusText(step, view.metadata),
      isActionable: stepActionable(step, view.metadata),
    }));
  });

  constructor() {
    // Must stay in the constructor or a field, because `refreshSteps` calls `inject`.
    refreshSteps();
  }

  /**
   * A function in a field and not a method, because the template passes it on without calling it,
   * and `this` would otherwise be lost.
   */
  protected readonly proceed = async ({
    step,
    isActionable,
  }: {
    step: VerificationStep;
    isActionable: boolean;
  }): Promise<void> => {
    // The directive sits on every row, also on those without a button, so a row that can't be done
    // is turned away here.
    if (!isActionable) return;
    // Locked steps have already been turned away, so no launch starts during a review. A local
    // step other than `Email` matches neither branch and does nothing.
    if (step.provider === 'sum_sub') {
      // Awaited so that the promise given to the directive lasts as long as the launch. A failed
      // launch gives undefined and doesn't reject.
      await this.launch(step.name);
    } else if (step.name === 'Email') {
      // the next screen offers to send it again
      this.profile
        .resendCode()
        .pipe(catchError(() => EMPTY))
        .subscribe();
      // Doesn't wait for the code to be sent. A failure of that request is swallowed and the
      // client still gets to the screen.
      await this.router.navigate([AppRoutes.VERIFY]);
    }
  };
}
