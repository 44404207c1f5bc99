import { AsyncPipe, NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, type TemplateRef, input } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { IonRadio } from '@ionic/angular/ion-radio';
import { IonRadioGroup } from '@ionic/angular/ion-radio-group';
import { IonIcon } from '../elements/ion-icon';
import type { RadioButtonModel } from './radio-button.model';

/** One choice among options that explain themselves. */
@Component({
  selector: 'kx-radio-group',
  imports: [AsyncPipe, IonIcon, IonRadio, IonRadioGroup, NgTemplateOutlet, ReactiveFormsModule],
  templateUrl: './radio-group.component.html',
  styleUrl: './radio-group.component.css',
  host: { class: 'block', '[class.with-selection]': 'withSelection()' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RadioGroupComponent<Value> {
  readonly control = input.required<FormControl<Value>>();
  readonly radioButtons = input.required<readonly RadioButtonModel<Value>[]>();
  /** The kit's group takes no notice of a disabled control. */
  readonly disabled = input(false);
  /** The side of the mark on which the label stands. */
  readonly labelPlacement = input<'start' | 'end' | 'fixed' | 'stacked'>('end');
  /** Draws each option as a card. */
  readonly withSelection = input(false);
  /** Drawn in the corner of each option, whose value it gets as `value`. */
  readonly tooltipTemplate = input<TemplateRef<{ value: Value }>>();
}
