/*
 * Shows a failure as a picture, up to two texts and, if the model has an action, a button that
 * runs it. Without a model the fixed texts for an unexpected error appear, with no button;
 * retrying adds one to the same texts. A spinner replaces the button's label while its directive
 * reports being busy. The promise made by retrying settles as soon as load returns, not when what
 * it started has ended.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ProcessingActionDirective } from '../actions/processing-action.directive';
import { IonIcon } from '../elements/ion-icon';

/** Texts are translation keys or ready to show. */
export interface ErrorModel {
  /**
   * The translate pipe gives back a key it doesn't know, which is how a text that is ready to show
   * passes through unchanged.
   */
  primaryText?: string;
  secondaryText?: string;
  /** Tries again. */
  action?: () => Promise<unknown>;
}

const unexpected: ErrorModel = {
  primaryText: 'components.main.unxpectedErr.main',
  secondaryText: 'components.main.unxpectedErr.secondary',
};

/** The usual texts, with a button that loads again. */
export const retrying = (load: () => void): ErrorModel => ({ ...unexpected, action: async () => load() });

/** What stands in place of something that could not be loaded. */
@Component({
  selector: 'kx-error',
  imports: [IonIcon, ProcessingActionDirective, TranslatePipe],
  template: `
    @let error = model();
    <ion-icon aria-hidden="true" class="kx-status-picture text-medium" src="assets/error/oops.svg" />
    @if (error.primaryText) {
      <p class="text-lg font-semibold text-danger">{{ error.primaryText | translate }}</p>
    }
    @if (error.secondaryText) {
      <p class="text-medium">{{ error.secondaryText | translate }}</p>
    }
    @if (error.action; as tryAgain) {
      <!-- the kit's button and spinner would be part of the first load for this place alone -->
      <button
        #retry="kxProcessing"
        type="button"
        class="mt-2 flex h-touch min-w-40 items-center justify-center rounded-control bg-primary px-4 font-semibold text-white active:bg-primary-shade"
        [kxProcessingAction]="tryAgain"
      >
        @if (!retry.isBusy()) {
          {{ 'utils.tryagain' | translate }}
        } @else {
          <span
            class="size-5 animate-spin rounded-full border-2 border-current border-t-transparent"
            role="progressbar"
            [attr.aria-label]="'utils.loading' | translate"
          ></span>
        }
      </button>
    }
  `,
  host: { role: 'alert', class: 'flex flex-col items-center gap-2 p-4 text-center text-balance' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ErrorComponent {
  /**
   * A model replaces the default as a whole: with only primaryText set, no secondary text is
   * shown.
   */
  readonly model = input(unexpected, { transform: (model?: ErrorModel) => model ?? unexpected });
}
