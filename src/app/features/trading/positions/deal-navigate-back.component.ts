import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { NavigateBackComponent, type NavigateBackModel } from '@ui/back/navigate-back.component';
import { dealBackTarget } from '../common/back-targets';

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
    const query = this.query();
    const target = dealBackTarget(query);
    const key = (query.get('from') && query.get('fromText')) || target.text;
    // an address must not put words of its own on the screen
    const text: unknown = this.translations.instant(key);
    return { ...target, text: typeof text === 'string' && text !== key ? key : 'utils.back' };
  });
}
