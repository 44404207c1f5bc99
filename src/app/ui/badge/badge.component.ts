/*
 * Shows an optional icon followed by an optional translated text as one inline pill. Both parts
 * are inputs with no state behind them, and a part that is not set is left out of the template
 * altogether. The icon is hidden from screen readers, so the text has to carry the meaning.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IonIcon } from '../elements/ion-icon';

/** A small mark. Hosts tune it by variables that begin with `--badge-`. */
@Component({
  selector: 'kx-badge',
  imports: [IonIcon, TranslatePipe],
  template: `
    @if (icon()) {
      <ion-icon aria-hidden="true" [src]="icon()" />
    }
    @if (text()) {
      <span>{{ text() | translate }}</span>
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      align-items: center;
      max-width: 100%;
      gap: var(--badge-gap, 0.25rem);
      padding: var(--badge-padding, 0 0.375rem);
      border-radius: var(--badge-radius, var(--radius-mark));
      background: var(--badge-background, var(--color-primary-wash));
      color: var(--badge-color, var(--color-primary));
      font-size: var(--badge-font-size, var(--text-xs));
      font-weight: 500;
      line-height: 1.125rem;
      white-space: nowrap;
    }
    span {
      overflow: hidden;
      text-overflow: ellipsis;
    }
    ion-icon {
      flex-shrink: 0;
      font-size: var(--badge-icon-size, 0.875rem);
    }
  `,
  host: { class: 'kx-badge' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BadgeComponent {
  /**
   * A translation key. A long text is cut with an ellipsis, while the icon keeps its size.
   */
  readonly text = input('');
  readonly icon = input('');
}
