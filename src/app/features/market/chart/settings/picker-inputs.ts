import { ChangeDetectionStrategy, Component, Directive, computed, inject, input } from '@angular/core';
import { IonIcon } from '@ionic/angular/ion-icon';
import { tap } from 'rxjs';
import { COMMON_ICONS } from '@core/tokens';
import { ProcessingActionDirective } from '@ui/actions/processing-action.directive';
import { ModalOpener } from '@ui/modal/modal-opener';
import { ModalSize } from '@ui/modal/modal-options';
import { OptionModalComponent } from './option-modal.component';
import { type Option, type OptionValue, palette } from './options';
import { ValueField } from './value-field';

/** A field that shows its option, and the others in a dialog. */
@Directive()
abstract class PickerField<Value extends OptionValue | null> extends ValueField<Value> {
  protected readonly icons = inject(COMMON_ICONS);
  private readonly opener = inject(ModalOpener);

  protected choose(
    look: 'picture' | 'color' | 'label',
    options: readonly Option[],
    size: ModalSize,
    value: Value,
  ) {
    return this.opener
      .open<NonNullable<Value>>({
        load: () => OptionModalComponent,
        props: { look, options, value },
        classes: ['kx-modal', size],
        resultWhen: 'closing',
      })
      .pipe(tap((picked) => picked !== undefined && this.change(picked)));
  }
}

const button =
  'flex h-touch w-full items-center justify-between gap-2 rounded-control border border-field px-3';

@Component({
  selector: 'kx-color-input',
  imports: [ProcessingActionDirective],
  template: `
    <button
      type="button"
      class="h-touch w-full rounded-control border border-field"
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
  protected readonly pick = () =>
    this.choose('color', palette, ModalSize.FORTYFIVE, this.value().toUpperCase() || '#000000');
}

/** The width or the dashes of a line. */
@Component({
  selector: 'kx-line-style-input',
  imports: [IonIcon, ProcessingActionDirective],
  template: `
    <button
      type="button"
      [attr.aria-label]="label() + ' ' + (chosen()?.label ?? '')"
      [class]="button"
      [disabled]="isDisabled()"
      [kxProcessingAction]="pick"
    >
      <ion-icon aria-hidden="true" class="h-6 w-24" [src]="icons[chosen()?.src ?? '']" />
      <ion-icon aria-hidden="true" class="kx-icon text-medium" [src]="icons.dd" />
    </button>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class LineStyleInputComponent extends PickerField<OptionValue> {
  readonly options = input.required<readonly Option[]>();
  protected readonly button = button;
  protected readonly chosen = computed(() => this.options().find(({ value }) => value === this.value()));

  protected readonly empty = 0;
  protected readonly pick = () => this.choose('picture', this.options(), ModalSize.THIRTYTHREE, this.value());
}

@Component({
  selector: 'kx-select-input',
  imports: [IonIcon, ProcessingActionDirective],
  template: `
    <button
      type="button"
      [attr.aria-label]="label() + ' ' + (chosen()?.label ?? '')"
      [class]="button"
      [disabled]="isDisabled()"
      [kxProcessingAction]="pick"
    >
      <span class="truncate">{{ chosen()?.label }}</span>
      <ion-icon aria-hidden="true" class="kx-icon text-medium" [src]="icons.dd" />
    </button>
  `,
  host: { class: 'block' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class SelectInputComponent extends PickerField<OptionValue | null> {
  readonly options = input.required<readonly Option[]>();
  readonly modalSize = input(ModalSize.FORTY);
  protected readonly button = button;
  protected readonly chosen = computed(() => this.options().find(({ value }) => value === this.value()));

  protected readonly empty = null;
  protected readonly pick = () => this.choose('label', this.options(), this.modalSize(), this.value());
}
