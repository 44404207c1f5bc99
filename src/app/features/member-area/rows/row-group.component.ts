import { ChangeDetectionStrategy, Component } from '@angular/core';

/** Rows on one card, with a line between them. */
@Component({
  selector: 'kx-row-group',
  template: '<ng-content />',
  host: {
    class:
      'block shrink-0 divide-y divide-line overflow-hidden rounded-card border border-line bg-surface shadow-card',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RowGroupComponent {}
