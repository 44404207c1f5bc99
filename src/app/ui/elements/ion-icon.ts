import { Directive, input } from '@angular/core';
import { defineCustomElement } from '@ionic/core/components/ion-icon.js';

/** The kit's own icon element. Its Angular wrapper takes another one, and with it a second runtime for elements. */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: 'ion-icon',
  host: { '[attr.name]': 'name()', '[attr.src]': 'src()', '[attr.color]': 'color()' },
})
export class IonIcon {
  readonly name = input<string | null>();
  readonly src = input<string | null>();
  readonly color = input<string | null>();

  constructor() {
    defineCustomElement();
  }
}
