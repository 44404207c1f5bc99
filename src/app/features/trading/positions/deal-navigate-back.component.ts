import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { backTextOf } from '@ui/back/back-text';
import { NavigateBackComponent, type NavigateBackModel } from '@ui/back/navigate-back.component';
import { positionsRoute } from '../common/portfolio-paths';

/** Names the screen that the position was opened from, as the address tells it. */
@Component({
  selector: 'kx-deal-navigate-back',
  imports: [NavigateBackComponent],
  template: `<kx-navigate-back [data]="back()" />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DealNavigateBackComponent {
  private readonly translations = inject(TranslateService);
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap, { requireSync: true });

  protected readonly back = computed((): NavigateBackModel => {
    const [from, fromText, redirectUrl] = ['from', 'fromText', 'redirectUrl'].map((name) =>
      this.query().get(name),
    );
    if (from) {
      const key = fromText || backTextOf(from);
      // an address must not put words of its own on the screen
      const text: unknown = this.translations.instant(key);
      return { text: typeof text === 'string' && text !== key ? key : 'utils.back', defaultRoute: from };
    }
    return redirectUrl
      ? { text: 'utils.back', defaultRoute: redirectUrl }
      : { text: 'components.app.pathToPositions', defaultRoute: positionsRoute };
  });
}
