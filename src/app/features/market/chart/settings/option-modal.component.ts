import { ChangeDetectionStrategy, Component, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { ModalController } from '@ionic/angular/modal-controller';
import { COMMON_ICONS } from '@core/tokens';
import { SheetHandleComponent } from '@ui/modal/sheet-handle.component';
import type { Option, OptionValue } from './options';

/** A choice of one option: by its picture, its colour or its label. */
@Component({
  selector: 'kx-option-modal',
  imports: [IonIcon, SheetHandleComponent],
  template: `
    <kx-sheet-handle />
    <div
      class="min-h-0 overflow-auto px-5 pb-5"
      role="listbox"
      [class]="look() === 'color' ? 'grid grid-cols-7 gap-2' : 'flex flex-col'"
    >
      @for (option of options(); track option.value) {
        @let isChosen = option.value === value();
        <button
          role="option"
          type="button"
          [attr.aria-label]="option.label"
          [attr.aria-selected]="isChosen"
          [class]="look() === 'color' ? swatch : 'flex h-touch items-center'"
          [style.background]="look() === 'color' ? option.value : null"
          (click)="pick(option)"
        >
          @switch (look()) {
            @case ('color') {
              @if (isChosen) {
                <ion-icon
                  aria-hidden="true"
                  class="kx-icon"
                  [color]="option.value === '#FFFFFF' ? 'dark' : 'white'"
                  [src]="icons.check"
                />
              }
            }
            @case ('picture') {
              <ion-icon
                aria-hidden="true"
                class="h-6 w-full"
                [src]="icons[(isChosen ? option.activeSrc : option.src) ?? '']"
              />
            }
            @default {
              <span [class]="isChosen ? 'text-primary' : 'text-dark'">{{ option.label }}</span>
            }
          }
        </button>
      }
    </div>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class OptionModalComponent {
  readonly look = input.required<'picture' | 'color' | 'label'>();
  readonly options = input.required<readonly Option[]>();
  readonly value = input<OptionValue>();

  protected readonly swatch =
    'flex aspect-square items-center justify-center rounded-control border border-line';
  protected readonly icons = inject(COMMON_ICONS);
  private readonly modals = inject(ModalController);

  protected pick({ value }: Option): void {
    void this.modals.dismiss(value);
  }
}
