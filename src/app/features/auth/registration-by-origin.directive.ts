import { Directive } from '@angular/core';
import { injectIsRestrictedOrigin } from '@core/restricted-origin';

/** Hides a way to registration on the web host that offers none. */
@Directive({ selector: '[kxRegistrationByOrigin]', host: { '[class.hidden-by-origin]': 'isRestricted' } })
export class RegistrationByOriginDirective {
  protected readonly isRestricted = injectIsRestrictedOrigin();
}
