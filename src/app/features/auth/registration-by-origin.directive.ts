import { Directive, inject } from '@angular/core';
import { RESTRICTED_ORIGIN } from '@core/tokens';
import { WindowRef } from '@core/window-ref';

/** Hides a way to registration on the web host that offers none. */
@Directive({ selector: '[kxRegistrationByOrigin]', host: { '[class.hidden-by-origin]': 'isRestricted' } })
export class RegistrationByOriginDirective {
  private readonly restricted = inject(RESTRICTED_ORIGIN);
  protected readonly isRestricted =
    !!this.restricted && inject(WindowRef).NativeWindow.location.origin.includes(this.restricted);
}
