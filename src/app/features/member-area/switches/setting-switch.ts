import { type Signal, computed, signal } from '@angular/core';
import { injectAttempt } from '@shell/platform/attempt';

export interface SettingSwitch {
  readonly isOn: Signal<boolean>;
  /** While a change waits, and while nobody knows what is in force. */
  readonly isLocked: Signal<boolean>;
  set(isOn: boolean): Promise<void>;
}

/**
 * A switch that moves at once, and shows what is in force again as soon as `change` has ended, in whichever way. A
 * failure is only logged. Made where `inject` works.
 */
export function settingSwitch(
  inForce: () => boolean | undefined,
  change: (isOn: boolean) => Promise<void>,
): SettingSwitch {
  const attempt = injectAttempt();
  const wanted = signal<boolean | undefined>(undefined);
  const isLocked = computed(() => wanted() !== undefined || inForce() === undefined);
  return {
    isOn: computed(() => wanted() ?? !!inForce()),
    isLocked,
    async set(isOn) {
      if (isLocked() || isOn === inForce()) return;
      wanted.set(isOn);
      await attempt('Setting:', () => change(isOn));
      wanted.set(undefined);
    },
  };
}
