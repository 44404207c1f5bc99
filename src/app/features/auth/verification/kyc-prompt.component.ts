/*
 * Shows the steps that are not local and starts the next open one in the identity service. The
 * list, the pending flag and the title are all computed from the view in the store, so they follow
 * each load without further calls. `startKyc` serves both the main button and the dialog of
 * reasons, and handles one launch at a time. A success is noted in `lastPassedStep`, from which
 * the title is worked out. Once every step is completed, an effect leads home.
 */
import { ChangeDetectionStrategy, Component, computed, effect, inject, signal } from '@angular/core';
import { Router, RouterLink } from '@angular/router';
import { IonButton } from '@ionic/angular/ion-button';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { AppRoutes } from '@core/app-routes';
import { AppService } from '@core/app.service';
import type { VerificationStatus } from '@core/rest/codes';
import { selectVerificationSteps, selectVerificationStepsView } from '@store/verification/selectors';
import { BusyLabelComponent } from '@ui/actions/busy-label.component';
import { IonIcon } from '@ui/elements/ion-icon';
import { ModalService } from '@ui/modal/modal.service';
import { PageComponent } from '@ui/page/page.component';
import { OutcomeComponent } from '@ui/status/outcome.component';
import { KycResult } from './launcher';
import { refreshSteps } from './refresh-steps';
import { nextOutsideStep, promptIcon } from './steps';
import { injectLaunch } from './sumsub.service';
import { WhyVerifyComponent } from './why-verify.component';

/**
 * A status without an entry, such as `initial` or `filling`, makes `title` fall back to the
 * general text.
 */
const titles: Partial<Record<VerificationStatus, string>> = {
  pending: 'lk2.verification.step.pending',
  failed: 'lk2.verification.step.failed',
  completed: 'lk2.verification.step.success',
};

/** Leads a new client from the e-mail code on to the steps of the identity service. */
@Component({
  selector: 'kx-lk2-register-success',
  imports: [
    BusyLabelComponent,
    IonButton,
    IonIcon,
    OutcomeComponent,
    PageComponent,
    RouterLink,
    TranslatePipe,
  ],
  template: `
    <kx-page plain>
      <kx-outcome class="mb-0!" picture="assets/icons/icon_verification.svg" pictureClass="text-primary"
        ><h1>{{ title() | translate: { step: lastPassedStep() } }}</h1></kx-outcome
      >
      <ul class="mb-auto flex flex-col gap-4 self-center">
        @for (step of steps(); track step.name) {
          @let icon = iconOf(step);
          <li class="flex items-center gap-3" [class.opacity-50]="isPending() && step.status === 'initial'">
            <ion-icon aria-hidden="true" class="size-7" [class]="icon.color" [src]="icon.src" />
            {{ step.name }}
          </li>
        }
      </ul>
      <ion-button (click)="startKyc()">
        <kx-busy-label
          [isBusy]="isBusy()"
          [label]="isPending() ? 'lk2.verification.step.later' : 'lk2.register.success.verify.button'"
        />
      </ion-button>
      @if (!isPending()) {
        <ion-button fill="outline" routerLink="/home">{{ 'onboarding.skip' | translate }}</ion-button>
      }
      <ion-button fill="clear" (click)="why()">{{
        'lk2.register.success.verify.why' | translate
      }}</ion-button>
    </kx-page>
  `,
  host: { class: 'ion-page' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class KycPromptComponent {
  private readonly router = inject(Router);
  private readonly modals = inject(ModalService);
  private readonly launch = injectLaunch();
  private readonly view = inject(Store).selectSignal(selectVerificationStepsView);

  protected readonly iconOf = promptIcon;
  /**
   * Gives an empty list while the view is undefined, so the template and `startKyc` need no check
   * of their own.
   */
  protected readonly steps = computed(
    () => this.view()?.steps.filter(({ provider }) => provider !== 'local') ?? [],
  );
  /**
   * False until the view arrives, so the screen first shows itself as if no review were under way.
   */
  protected readonly isPending = computed(() => !!this.view()?.metadata.externalStepPending);
  private readonly isRunning = signal(false);
  /**
   * Read once, at construction. `refreshSteps` loads nothing without this token, so a client who
   * has none must not be kept waiting for `known`; his button could stay busy for good.
   */
  private readonly isMember = !!inject(AppService).getOpenAPIToken();
  private readonly known = inject(Store).selectSignal(selectVerificationSteps);
  /** Also while a member's steps are on their way: what comes next is known only with them. */
  protected readonly isBusy = computed(() => this.isRunning() || (this.isMember && !this.known()));
  protected readonly lastPassedStep = signal('');
  /**
   * Goes by the step's present status in the store, not by the result of the launch. After a
   * success with Phone the text is the pending one if the store says `pending`, and the general
   * one as long as it still says `initial`.
   */
  protected readonly title = computed(() => {
    const step = this.steps().find(({ name }) => name === this.lastPassedStep());
    return (step && titles[step.status]) ?? 'lk2.register.success.main';
  });

  constructor() {
    refreshSteps();
    // Looks at all steps of the view, the local ones too, and runs again whenever it changes. An
    // undefined view keeps the client here; an empty list leads home, because `every` holds for
    // it.
    effect(() => {
      if (this.view()?.steps.every(({ status }) => status === 'completed')) this.goHome();
    });
  }

  protected async startKyc(): Promise<void> {
    // Stops a second click during a launch, and also a start from the dialog of reasons while the
    // steps are still loading.
    if (this.isBusy()) return;
    const step = nextOutsideStep(this.steps());
    // Comes before `isRunning` is set, so going home never leaves the button busy. During a review
    // the button reads "later", and this is what it then does.
    if (this.isPending() || !step) return this.goHome();
    this.isRunning.set(true);
    // `SUCCESS` is 0 in the enum, so the result has to be compared and can't be tested for truth.
    // A failed launch gives undefined instead of throwing, and so the busy state below is still
    // taken back.
    if ((await this.launch(step.name)) === KycResult.SUCCESS) this.lastPassedStep.set(step.name);
    this.isRunning.set(false);
  }

  protected why(): void {
    // The dialog answers whether to start. Any falsy answer leaves the screen as it is, and a true
    // one still passes the checks in `startKyc`.
    this.modals
      .showFullScreenModal<boolean>({
        component: WhyVerifyComponent,
        props: { externalStepPending: this.isPending() },
      })
      .subscribe((isToStart) => isToStart && void this.startKyc());
  }

  private goHome(): void {
    void this.router.navigate([AppRoutes.HOME]);
  }
}
