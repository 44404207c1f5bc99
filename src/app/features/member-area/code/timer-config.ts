import { InjectionToken, type Provider, inject } from '@angular/core';

export enum TimerSetupMode {
  ON = 'ON',
  OFF = 'OFF',
}

export interface TimerConfig {
  /** Seconds until a code can be sent again. */
  timerInverval: number;
  resetTimer: boolean;
}

export const TIMER_CONFIG = new InjectionToken<TimerConfig>('timer_config_token', {
  factory: () => ({ timerInverval: 30, resetTimer: true }),
});

/** The second that the ring starts at. */
export const TIMER_SETUP = new InjectionToken<Record<TimerSetupMode, () => number>>('timer_setup_token', {
  factory: () => {
    const { timerInverval } = inject(TIMER_CONFIG);
    return { ON: () => 0, OFF: () => timerInverval };
  },
});

/** For a ring that runs in step with the clock, as authenticator codes do. */
export const createTimerSetup = (
  { timerInverval }: TimerConfig,
  now = () => new Date(),
): Record<TimerSetupMode, () => number> => ({
  ON: () => now().getSeconds() % timerInverval,
  OFF: () => timerInverval,
});

/** For screens that wait longer or shorter than the others. */
export function provideTimer(config: TimerConfig): Provider[] {
  return [
    { provide: TIMER_CONFIG, useValue: config },
    { provide: TIMER_SETUP, useValue: { ON: () => 0, OFF: () => config.timerInverval } },
  ];
}
