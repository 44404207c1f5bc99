/*
 * Shows a back link whose target is worked out from the query parameters and follows them when
 * they change.
 */
import { ChangeDetectionStrategy, Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { ActivatedRoute } from '@angular/router';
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
  /**
   * The route replays its current query on subscription, so the signal has a value from the first
   * read and never holds undefined.
   */
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap, { requireSync: true });

  protected readonly back = computed((): NavigateBackModel => {
    const query = this.query();
    const target = dealBackTarget(query);
    // `fromText` counts only beside a non-empty `from`; if either is missing or empty, the target
    // keeps its own text.
    return { ...target, text: (query.get('from') && query.get('fromText')) || target.text };
  });
}
