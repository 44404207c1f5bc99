/*
 * A slider from 0 to 1 in steps of 0.01 that reports to the form while it is being moved, as a
 * number and not as the input's text.
 */
import { ChangeDetectionStrategy, Component, input } from '@angular/core';
import { ValueField } from './value-field';

/** How much of a colour is seen, from nothing to all of it. */
@Component({
  selector: 'kx-transparency-input',
  template: `
    <input
      #slider
      max="1"
      min="0"
      step="0.01"
      type="range"
      [attr.aria-label]="label()"
      [disabled]="isDisabled()"
      [style.--color]="color()"
      [value]="value()"
      (input)="change(slider.valueAsNumber)"
    />
  `,
  styleUrl: './transparency-input.component.css',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TransparencyInputComponent extends ValueField<number> {
  readonly color = input('#000000');

  /**
   * Puts the slider at its lower end.
   */
  protected readonly empty = 0;
}
