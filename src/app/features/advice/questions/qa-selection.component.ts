/*
 * Renders a question and a button for each of its options, with a check mark on the chosen one. It
 * doesn't remember the choice: a click only emits the ids of the question and the option, and the
 * mark moves when the parent hands the new answer back through `selected`.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { COMMON_ICONS } from '@core/tokens';
import type { AdviceAnswer, AdviceQuestionView } from '@store/advice/model';
import { IonIcon } from '@ui/elements/ion-icon';

/** A question with its options. */
@Component({
  selector: 'kx-qaselection',
  imports: [IonIcon, TranslatePipe],
  template: `
    @let question = data().question;
    <h2 class="mb-2 text-1.5xl">{{ question.text | translate }}</h2>
    @for (option of data().options; track option) {
      @let isSelected = option.id === selected()?.optionId;
      <button
        type="button"
        class="flex min-h-14 items-center justify-between gap-3 rounded-card border px-4 py-3"
        [attr.aria-pressed]="isSelected"
        [class]="isSelected ? 'border-primary bg-primary-wash' : 'border-line bg-surface active:bg-pressed'"
        (click)="optionSelected.emit({ questionId: question.id, optionId: option.id })"
      >
        <span [class.opacity-70]="!isSelected">{{ option.text | translate }}</span>
        <ion-icon
          aria-hidden="true"
          class="kx-icon"
          color="success"
          [class.invisible]="!isSelected"
          [src]="checkIcon"
        />
      </button>
    }
  `,
  host: { class: 'flex flex-col gap-2' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class QaSelectionComponent {
  readonly data = input.required<AdviceQuestionView>();
  /**
   * Undefined while the question has no answer. No option's id equals that, so none is marked.
   */
  readonly selected = input<AdviceAnswer>();
  /**
   * Emits on each click, also on the option that is already chosen, so the receiver has to bear
   * repeats.
   */
  readonly optionSelected = output<AdviceAnswer>();

  /**
   * In rows that are not chosen the icon is made invisible and not removed: it keeps its space,
   * and the text doesn't shift when the choice changes.
   */
  protected readonly checkIcon = inject(COMMON_ICONS).check;
}
