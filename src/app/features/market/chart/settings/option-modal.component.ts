/*
 * Shows a list of options as a listbox and closes with the value of the one that is tapped. The
 * first option settles the layout, while each button picks its own content: a check mark on a
 * colour, a picture, or the label. It changes nothing itself: the value travels through close to
 * whoever opened the dialog.
 */
import { ChangeDetectionStrategy, Component, computed, inject, input } from '@angular/core';
import { COMMON_ICONS } from '@core/tokens';
import { IonIcon } from '@ui/elements/ion-icon';
import { injectClose } from '@ui/modal/own-modal';
import { SheetHandleComponent } from '@ui/modal/sheet-handle.component';
import type { Option, OptionValue } from './options';

/** Colours stand in a grid, pictures and labels under one another. */
@Component({
  selector: 'kx-option-modal',
  imports: [IonIcon, SheetHandleComponent],
  template: `
    <kx-sheet-handle />
    <div
      role="listbox"
      class="min-h-0 overflow-auto px-5 pb-5"
      [class]="isPalette() ? 'grid grid-cols-7 gap-2' : 'flex flex-col'"
    >
      @for (option of options(); track option.value) {
        @let isChosen = option.value === value();
        <button
          role="option"
          type="button"
          class="flex min-h-touch items-center"
          [attr.aria-label]="option.label"
          [attr.aria-selected]="isChosen"
          [class]="isPalette() ? 'aspect-square justify-center rounded-control border border-line' : ''"
          [style.background]="option.color"
          (click)="close(option.value)"
        >
          @if (option.color) {
            @if (isChosen) {
              <ion-icon
                aria-hidden="true"
                class="kx-icon"
                [color]="option.color === '#FFFFFF' ? 'dark' : 'white'"
                [src]="icons.check"
              />
            }
          } @else if (option.src) {
            <ion-icon
              aria-hidden="true"
              class="h-6 w-full"
              [src]="icons[(isChosen ? option.activeSrc : option.src) ?? '']"
            />
          } @else {
            <span [class]="isChosen ? 'text-primary' : 'text-dark'">{{ option.label }}</span>
          }
        </button>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OptionModalComponent {
  readonly options = input.required<readonly Option[]>();
  /**
   * Compared with === against each option's value, so a number never matches its text and a colour
   * must have the same letter case. With null no option is marked.
   */
  readonly value = input<OptionValue | null>();

  /**
   * Only the first option is asked, so a list must not mix colours with other options. An empty
   * list counts as no palette.
   */
  protected readonly isPalette = computed(() => !!this.options()[0]?.color);
  protected readonly icons = inject(COMMON_ICONS);
  protected readonly close = injectClose<OptionValue>();
}
