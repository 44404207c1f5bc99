/*
 * Draws a picture that fills its host and is announced to screen readers through the status role
 * and a translated label; the caller can pass another picture.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IonIcon } from '../elements/ion-icon';

@Component({
  selector: 'kx-loader',
  imports: [IonIcon, TranslatePipe],
  template: `<ion-icon class="size-full" [attr.aria-label]="'utils.loading' | translate" [src]="icon()" />`,
  host: { role: 'status', class: 'kx-status-picture text-primary' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LoaderComponent {
  readonly icon = input('assets/loader/loader.svg');
}
