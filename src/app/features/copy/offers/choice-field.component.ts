/*
 * Shows a value with its label in a bordered box and leaves it to the host what a press does. The
 * box is a button that runs the host's choose function; without one it is disabled, has no arrow
 * and gets a plainer border. A help key adds a second button that opens an info modal.
 */
import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { IonIcon } from '@ui/elements/ion-icon';
import { IconButtonComponent } from '@ui/icon-button/icon-button.component';
import { ModalService } from '@ui/modal/modal.service';

/** A condition of an offer: what is chosen, the way to choose anew, and what it means. Its content is its value. */
@Component({
  selector: 'kx-choice-field',
  imports: [IconButtonComponent, IonIcon, ProcessingActionDirective, TranslatePipe],
  template: `
    <div
      class="flex items-center rounded-control border"
      [class]="error() ? 'border-danger' : choose() ? 'border-field bg-surface' : 'border-line'"
    >
      <button
        type="button"
        aria-haspopup="dialog"
        class="flex min-h-14 min-w-0 flex-1 items-center gap-2 px-4 py-1 text-left"
        [disabled]="!choose()"
        [kxProcessingAction]="open"
      >
        <span class="min-w-0 flex-1">
          <span class="block text-xs text-medium">{{ label() | translate }}</span>
          <span class="block min-h-6 break-words text-dark"><ng-content /></span>
        </span>
        @if (choose()) {
          <ion-icon aria-hidden="true" class="kx-icon text-medium" [src]="icons.dd" />
        }
      </button>
      @if (help()) {
        <kx-icon-button
          color="primary"
          [icon]="icons.info"
          [kxProcessingAction]="showHelp"
          [label]="'tandix.strategy.about' | translate: { field: label() | translate }"
        />
      }
    </div>
    <p aria-live="polite" class="text-sm text-danger">{{ error() ?? '' | translate }}</p>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChoiceFieldComponent {
  /** These three are translation keys. */
  readonly label = input.required<string>();
  /**
   * When it is absent or empty the help button is not drawn, so showHelp has a text whenever it
   * can be pressed.
   */
  readonly help = input<string>();
  /**
   * Comes before choose in deciding the border, so even a fixed value is marked. The paragraph for
   * it stays in the page while empty, because screen readers announce a live region reliably when
   * it exists before its text changes.
   */
  readonly error = input<string | null>();
  /** Without it the value is fixed. */
  readonly choose = input<(() => Promise<void>) | null>();

  protected readonly icons = inject(COMMON_ICONS);
  private readonly modals = inject(ModalService);

  /**
   * Gives the host's promise back to the processing directive instead of dropping it.
   */
  protected readonly open = async () => this.choose()?.();
  protected readonly showHelp = () =>
    this.modals.showInfoModal({
      props: {
        info: {
          descriptionText: this.help() ?? '',
          descriptionColor: 'medium',
          descriptionClass: 'text-sm py-2',
        },
      },
    });
}
