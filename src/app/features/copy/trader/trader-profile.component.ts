import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import type { TraderInfo } from '@store/copy/model';
import { UserpicComponent } from './userpic.component';

/** A trader's picture and the name of his strategy. Its content stands at the right edge. */
@Component({
  selector: 'kx-trader-profile',
  imports: [UserpicComponent],
  template: `
    <kx-userpic class="size-12" [url]="data().userpicUrl" />
    <span class="min-w-0 flex-1 font-medium wrap-anywhere">{{ data().name }}</span>
    <ng-content />
  `,
  host: { class: 'flex items-center gap-3' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TraderProfileComponent {
  readonly data = input.required<Pick<TraderInfo, 'name' | 'userpicUrl'>>();
}
