/*
 * Shows a back button whose label and target come from the inputs first and from the address's
 * `from` and `fromText` after that. A click navigates to `url` if there is one, and otherwise
 * hands `from` to the shared step back.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute, Router } from '@angular/router';
import { defaultRoute } from '@core/app-routes';
import { BackButtonComponent } from './back-button.component';
import { injectStepBack } from './step-back';
import { wayBackTo } from './way-back';

/** A way back that names the screen it leads to, as the address tells it. */
@Component({
  selector: 'kx-location-back',
  imports: [BackButtonComponent],
  template: `<kx-back-button [label]="label()" (click)="goToBack()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LocationBackComponent {
  readonly text = input<string>();
  /** Navigation commands. */
  readonly url = input<string | readonly string[]>();

  private readonly stepBack = injectStepBack();
  private readonly router = inject(Router);
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap, { requireSync: true });

  /**
   * An empty text counts as none, hence `||`. A `fromText` that is no known key does no harm: the
   * button then shows its general word for back.
   */
  protected readonly label = computed(() => {
    const from = this.query().get('from');
    const named = this.text() || this.query().get('fromText');
    return named || (from ? wayBackTo(from).text : 'utils.back');
  });

  protected goToBack(): void {
    const url = this.url();
    // `flat` makes a list of commands of a single string and of a list alike.
    if (url) void this.router.navigate([url].flat());
    else this.stepBack(this.query().get('from') || defaultRoute);
  }
}
