import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/** One row of a detail screen: what it is called on the left, its value, the content, on the right. */
@Component({
  selector: 'kx-detail',
  imports: [TranslatePipe],
  template: `
    <span class="text-medium">{{ label() | translate }}</span>
    <span class="ml-auto min-w-0 text-right wrap-anywhere"><ng-content /></span>
  `,
  host: { class: 'flex flex-wrap gap-x-4 border-b border-line py-2 last:border-0' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DetailComponent {
  /** A translation key. */
  readonly label = input.required<string>();
}
