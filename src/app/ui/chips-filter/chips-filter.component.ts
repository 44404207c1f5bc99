/*
 * Shows filters as chips and reports which one was tapped or cleared. It changes neither the chips
 * nor the list: the caller answers an output by passing new `filters`. The component is generic,
 * so the caller gets its own chip objects back with their full type.
 */
import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { stopEvent } from '@core/stop-event';
import { COMMON_ICONS } from '@core/tokens';
import { TranslatePipe } from '@ngx-translate/core';
import { IonIcon } from '../elements/ion-icon';
import { TranslateOrTextPipe } from '../text/translate-or-text.pipe';

/** Comes back with whatever else its caller put in. */
export interface FilterChip {
  /**
   * Ties a chip to its element when the list changes. Without an id, or with 0, the position takes
   * its place.
   */
  id?: string | number;
  /** A translation key, or text that may hold markup. */
  text: string;
  /**
   * When absent, the button still says that it is not pressed, since the template turns the value
   * into a boolean.
   */
  selected?: boolean;
  /** Cannot be cleared. */
  static?: boolean;
}

/**
 * The clear button takes its spoken name from the rendered label, so markup in the text does not
 * get into it.
 */
@Component({
  selector: 'kx-chips-filter',
  imports: [IonIcon, TranslateOrTextPipe, TranslatePipe],
  template: `
    @for (chip of filters(); track chip.id || $index) {
      <span class="chip" [class.first]="$first" [class.last]="$last" [class.selected]="chip.selected">
        <button
          type="button"
          class="label"
          [attr.aria-pressed]="!!chip.selected"
          (click)="tell(filterSelected, chip, $event)"
        >
          <span #label [innerHTML]="chip.text | kxTranslate"></span>
        </button>
        @if (!chip.static) {
          <button
            type="button"
            class="clear"
            [attr.aria-label]="('utils.clear' | translate) + ' ' + label.textContent"
            (click)="tell(filterClear, chip, $event)"
          >
            <ion-icon aria-hidden="true" [src]="clearIcon" />
          </button>
        }
      </span>
    }
  `,
  styleUrl: './chips-filter.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ChipsFilterComponent<Chip extends FilterChip> {
  readonly filters = input<readonly Chip[]>([]);
  readonly filterSelected = output<Chip>();
  readonly filterClear = output<Chip>();
  protected readonly clearIcon = inject(COMMON_ICONS).clear;

  /**
   * Serves both buttons: the template passes the output to use, and the event is handled before
   * the caller hears of the chip.
   */
  protected tell(output: { emit(chip: Chip): void }, chip: Chip, event: Event): void {
    stopEvent(event);
    output.emit(chip);
  }
}
