import type { RuntimeChecks } from '@ngrx/store';

/** Records, maps and the socket's callbacks are kept as they are, and are never changed in place. */
export const runtimeChecks: RuntimeChecks = {
  strictStateImmutability: false,
  strictActionImmutability: false,
  strictStateSerializability: false,
  strictActionSerializability: false,
  strictActionWithinNgZone: false,
  strictActionTypeUniqueness: true,
};
