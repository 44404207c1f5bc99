import { Location } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { Router } from '@angular/router';
import { pagesBehind } from '../address/counting-location-strategy';
import { BackButtonComponent } from './back-button.component';

export interface NavigateBackModel {
  /** A translation key. */
  text: string;
  /** Where to go when there is no page to go back to. */
  defaultRoute: string;
}

@Component({
  selector: 'kx-navigate-back',
  imports: [BackButtonComponent],
  template: `<kx-back-button [label]="data().text" (click)="goBack()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class NavigateBackComponent {
  readonly data = input<NavigateBackModel>({ text: 'Back', defaultRoute: 'watchlists' });
  private readonly location = inject(Location);
  private readonly router = inject(Router);

  protected goBack(): void {
    // before the app's first page lies another site, or nothing
    if (pagesBehind(this.location.getState())) this.location.back();
    else void this.router.navigateByUrl(this.data().defaultRoute);
  }
}
