import { ChangeDetectionStrategy, Component } from '@angular/core';

/** Rows on one card, with a line between them. */
@Component({
  selector: 'kx-row-group',
  template: '<ng-content />',
  host: {
    class: 'kx-card block shrink-0 divide-y divide-line overflow-hidden',
  },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RowGroupComponent {}
