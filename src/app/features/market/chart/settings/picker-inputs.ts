/*
 * Form fields that show a value and let the user replace it in the option dialog. The base class
 * opens the dialog and hands the picked value to the inherited change, which updates the field and
 * reports to the form. The subclasses supply the options, the dialog's size and the value to mark
 * as chosen. The value shown comes back through the same signal that the form writes to.
 */
import { ChangeDetectionStrategy, Component, Directive, computed, inject, input } from '@angular/core';
import { tap } from 'rxjs';
import { COMMON_ICONS } from '@core/tokens';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { IonIcon } from '@ui/elements/ion-icon';
import { ModalOpener } from '@ui/modal/modal-opener';
import { ModalSize } from '@ui/modal/modal-options';
import { OptionModalComponent } from './option-modal.component';
import { type Option, type OptionValue, palette } from './options';
import { ValueField } from './value-field';

/** A field whose value is chosen in a dialog. */
@Directive()
abstract class PickerField<Value extends OptionValue | null> extends ValueField<Value> {
  private readonly opener = inject(ModalOpener);

  /**
   * Closing without a choice yields undefined and leaves the field as it was. The test is against
   * undefined and not for truthiness, because 0 is a real choice: it stands for Solid among the
   * line styles and for SMA among the averages.
   */
  protected choose(options: readonly Option[], size: ModalSize, value: Value) {
    return this.opener
      .open<NonNullable<Value>>({
        load: () => OptionModalComponent,
        props: { options, value },
        classes: ['kx-modal', size],
        resultWhen: 'closing',
      })
      .pipe(tap((picked) => picked !== undefined && this.change(picked)));
  }
}

@Component({
  selector: 'kx-color-input',
  imports: [ProcessingActionDirective],
  template: `
    <button
      type="button"
      class="block h-touch w-full rounded-control border border-field"
      [attr.aria-label]="label() + ' ' + value()"
      [disabled]="isDisabled()"
      [kxProcessingAction]="pick"
      [style.background]="value()"
    ></button>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ColorInputComponent extends PickerField<string> {
  protected readonly empty = '';
  /**
   * The palette is written in capitals and the dialog compares strictly, so #ffac21 has to become
   * #FFAC21 to be marked. Where there is no text, #000000 is marked instead.
   */
  protected readonly pick = () =>
    this.choose(palette, ModalSize.FORTYFIVE, this.value().toUpperCase() || '#000000');
}

/** A field that shows which of its options is chosen. */
@Directive()
abstract class OptionField extends PickerField<OptionValue | null> {
  readonly options = input.required<readonly Option[]>();
  readonly modalSize = input(ModalSize.FORTY);

  protected readonly icons = inject(COMMON_ICONS);
  /**
   * Undefined when no option has the field's value, which the template has to allow for.
   */
  protected readonly chosen = computed(() => this.options().find(({ value }) => value === this.value()));
  /**
   * The signals are read when the action runs, so the dialog gets the options and the value of
   * that moment.
   */
  protected readonly pick = () => this.choose(this.options(), this.modalSize(), this.value());
}

/** Shows the chosen option by its label. */
@Component({
  selector: 'kx-select-input',
  imports: [IonIcon, ProcessingActionDirective],
  templateUrl: './option-field.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectInputComponent extends OptionField {
  /**
   * No option can have null as its value, so nothing counts as chosen until the form has a value.
   */
  protected readonly empty = null;
}

/** Shows the chosen width or dash by its picture. */
@Component({
  selector: 'kx-line-style-input',
  imports: [IonIcon, ProcessingActionDirective],
  templateUrl: './option-field.html',
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LineStyleInputComponent extends OptionField {
  /**
   * Replaces just the default; a parent can still bind another size.
   */
  override readonly modalSize = input(ModalSize.THIRTYTHREE);
  /**
   * Among the line styles 0 is Solid, so an unset field shows that one. The line widths run from 1
   * to 5, so there 0 matches none.
   */
  protected readonly empty = 0;
}
