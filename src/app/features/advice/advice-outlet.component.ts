/*
 * Holds back the routed screens until the first known account id has been compared with the stored
 * model. An account with a plan of its own gets its portfolio, answers and positions requested and
 * is led to the view of that plan; one without gets just the questionnaire. Only then does the
 * template render the child outlet.
 */
import { ChangeDetectionStrategy, Component, inject, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { RouterOutlet } from '@angular/router';
import { take } from 'rxjs';
import { AdviceNavigationService } from './advice-navigation.service';
import { AdviceStoreService } from './advice-store.service';

/** Decides where a visit starts: at the account's plan, if it has one. */
@Component({
  selector: 'kx-vexoadvising-outlet',
  imports: [RouterOutlet],
  template: `
    @if (isDecided()) {
      <router-outlet />
    }
  `,
  host: { class: 'flex min-w-0 flex-1 flex-col' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class AdviceOutletComponent {
  private readonly storeService = inject(AdviceStoreService);
  private readonly helperService = inject(AdviceNavigationService);

  /** Until then the screen of the address waits: it might send the client elsewhere. */
  protected readonly isDecided = signal(false);

  constructor() {
    // take(1) means that a later change of account does not run start() again while this component
    // lives.
    this.storeService.currentAccountId$
      .pipe(take(1), takeUntilDestroyed())
      .subscribe((accountId) => void this.start(accountId).then(() => this.isDecided.set(true)));
  }

  private async start(accountId: number): Promise<void> {
    const { storeService } = this;
    // Answers and a strategy kept for another account must not carry over. For the same account
    // the model is left as it stands.
    if (storeService.model().accountId !== accountId) storeService.clearStore();
    storeService.updateAccount(accountId);
    const planId = storeService.ownPlanId();
    if (!planId) return storeService.loadQuestionnaire();
    storeService.loadPortfolioById(planId);
    storeService.loadQuestionnaireById(accountId);
    storeService.loadPositions(accountId);
    // Awaited, so that isDecided is not set before this navigation has settled.
    await this.helperService.navigateToPortfolioView(planId);
  }
}
