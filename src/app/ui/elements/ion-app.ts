import { Directive } from '@angular/core';

/** The frame of the page, in which the kit looks for its place. It is a plain element until the kit is there. */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: 'ion-app',
  host: { class: 'ion-page' },
})
export class IonApp {}
