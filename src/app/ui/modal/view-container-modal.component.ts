/*
 * Puts a close button above a scrolling area and creates the given component inside it. The button
 * closes the dialog without a result.
 */
import { NgComponentOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, type Type, inject, input } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import { IconButtonComponent } from '../icon-button/icon-button.component';
import { injectClose } from './own-modal';

@Component({
  selector: 'kx-modal-view-container',
  imports: [IconButtonComponent, NgComponentOutlet],
  template: `
    <div class="flex justify-end px-1 pt-1">
      <kx-icon-button color="medium" label="utils.close" [icon]="closeIcon" (click)="close()" />
    </div>
    <div class="min-h-0 overflow-auto px-6 pb-6">
      <ng-container [ngComponentOutlet]="componentRef()" />
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ViewContainerModalComponent {
  /**
   * A component class, not an instance: the outlet creates it. It then stands inside the same
   * `ion-modal`, so it can use `injectClose` to close the dialog with a result.
   */
  readonly componentRef = input.required<Type<unknown>>();
  protected readonly closeIcon = inject(COMMON_ICONS).close;
  protected readonly close = injectClose();
}
