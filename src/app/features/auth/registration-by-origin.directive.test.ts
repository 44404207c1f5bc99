/*
 * Checks that an element with the directive gets the hiding class only if the restricted origin is
 * the host name of the page.
 */
import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { RESTRICTED_ORIGIN } from '@core/tokens';
import { RegistrationByOriginDirective } from './registration-by-origin.directive';

@Component({
  imports: [RegistrationByOriginDirective],
  template: `<p kxRegistrationByOrigin></p>`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
class Host {}

// The first case takes the host name from the running page, so it matches wherever the tests are
// run.
it.each([
  [location.hostname, true],
  ['elsewhere.example', false],
  ['', false],
  [null, false],
])('with the restricted origin %j hides registration: %s', (useValue, isHidden) => {
  // Has to come before the component is created, as the directive reads the origin when it is
  // constructed.
  TestBed.configureTestingModule({ providers: [{ provide: RESTRICTED_ORIGIN, useValue }] });
  const host = TestBed.createComponent(Host);
  host.detectChanges();
  expect(!!host.nativeElement.querySelector('.hidden-by-origin')).toBe(isHidden);
});
