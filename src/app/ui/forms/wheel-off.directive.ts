import { Directive } from '@angular/core';

/** Keeps the mouse wheel from changing a number. */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector -- every number field of the kit
  selector: 'ion-input[type=number]',
  exportAs: 'kxWheelOff',
  host: { '(wheel)': '$event.preventDefault()' },
})
export class WheelOffDirective {}
