import { Location } from '@angular/common';
import { Injectable, inject } from '@angular/core';
import { type Event, NavigationCancel, NavigationEnd, Router } from '@angular/router';
import { filter, firstValueFrom } from 'rxjs';
import { AppRoutes } from '@core/app-routes';

const address = (...path: (string | number)[]) => ['', AppRoutes.VEXOADVISING, ...path].join('/');
const question = (step: number) => address(AppRoutes.VEXOADVISING_QA, step);
const planView = (id: string) => address(AppRoutes.VEXOADVISING_VIEW, id);
const isOver = (event: Event) => event instanceof NavigationEnd || event instanceof NavigationCancel;

/**
 * The ways between the screens of the advice. Some of its back bars go by a rule and some by the history, so a way back
 * adds nothing to the history: they would lead in a circle.
 */
@Injectable({ providedIn: 'root' })
export class AdviceNavigationService {
  private readonly location = inject(Location);
  private readonly router = inject(Router);

  navigateToQA = (step = 1) => this.forward(question(step));
  navigateToPortfolioSelection = () => this.forward(address(AppRoutes.VEXOADVISING_PORTFOLIOS));
  navigateToFinalizeSetup = () => this.forward(address(AppRoutes.VEXOADVISING_FINALIZE));

  navigateToMenu = () => this.back(`/${AppRoutes.MORE}`);
  navigateToTermsAndConditions = () => this.back(address(AppRoutes.VEXOADVISING_INTRO));
  navigateBackToQA = (step: number) => this.back(question(step));
  navigateBackToPortfolioView = (id: string) => this.back(planView(id));

  /** In the place of the screen that was asked for. */
  navigateToPortfolioView = (id: string) => this.replace(planView(id));

  navigateToDealInfo = (dealId: string | null, planId: string) =>
    this.router.navigate([`/${AppRoutes.DEAL}`, dealId], {
      queryParams: { from: planView(planId).slice(1), fromText: 'more.menu.vexoadvising_menu' },
    });

  private forward(url: string): Promise<boolean> {
    return this.router.navigateByUrl(url, { state: { behind: this.router.url } });
  }

  private back(url: string): void {
    const { behind }: { behind?: string } = Object(this.location.getState());
    if (behind === url) this.location.back();
    else void this.replace(url);
  }

  /** A screen may ask as it is being opened. Were that broken off, the store would take the router back again. */
  private async replace(url: string): Promise<boolean> {
    if (this.router.currentNavigation()) await firstValueFrom(this.router.events.pipe(filter(isOver)));
    return this.router.navigateByUrl(url, { replaceUrl: true });
  }
}
