import { ChangeDetectionStrategy, Component, computed, inject, input, output, signal } from '@angular/core';
import type { Subscription } from 'rxjs';
import { ConnectionAwareBase } from '@shell/lifecycle/connection-aware';
import { TIMER_CONFIG, TIMER_SETUP, TimerSetupMode } from './timer-config';
import {
  NO_TICK,
  type Ring,
  TimerFillDirection,
  calculateDashArray,
  getElapsedTime,
  isLastEmission,
  isMirrored,
  ticksOf,
} from './ring';

/** A ring that fills or empties over a period, around the time or a text. */
@Component({
  selector: 'kx-timer',
  template: `
    @let shown = view();
    <svg
      aria-hidden="true"
      class="block fill-none"
      viewBox="0 0 200 200"
      [class.-scale-x-100]="shown.isMirrored"
    >
      <circle class="stroke-line" cx="100" cy="100" r="45" stroke-width="1.5" />
      @if (shown.dashes) {
        <path
          class="stroke-primary transition-[stroke-dasharray] duration-1000 ease-linear"
          d="M 55 100 a 45 45 0 1 0 90 0 a 45 45 0 1 0 -90 0"
          stroke-linecap="round"
          stroke-width="4"
          transform="rotate(90 100 100)"
          [attr.stroke-dasharray]="shown.dashes"
        />
      }
    </svg>
    <p
      class="absolute inset-0 flex items-center justify-center font-bold"
      role="timer"
      [class.ending]="shown.isEnding"
    >
      {{ value() || shown.time }}
    </p>
  `,
  styles: `
    /* grows with the ring that it has to fit into */
    p {
      font-size: 9cqw;
    }
    .ending {
      opacity: 0;
      transition: opacity 1.5s;
    }
  `,
  host: { class: '@container relative block w-full max-w-140' },
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class TimerComponent extends ConnectionAwareBase {
  readonly fillMode = input(TimerSetupMode.ON);
  readonly fillDirection = input(TimerFillDirection.LEFTRIGHT);
  /** Stands in place of the time. */
  readonly value = input<string | null>();
  /** At the end of each period, and when the ring starts over. */
  readonly timerFinished = output();

  private readonly config = inject(TIMER_CONFIG);
  private readonly setup = inject(TIMER_SETUP);
  private readonly ring = computed((): Ring => ({ ...this.config, mode: this.fillMode() }));
  private readonly tick = signal(NO_TICK);
  private ticking?: Subscription;

  protected readonly view = computed(() => {
    const [ring, tick] = [this.ring(), this.tick()];
    return {
      time: getElapsedTime(ring, tick),
      dashes: tick !== NO_TICK && calculateDashArray(ring, tick),
      isEnding: isLastEmission(ring, tick),
      isMirrored: isMirrored(ring, this.fillDirection()),
    };
  });

  override ngOnInit(): void {
    this.initializeTimer();
    super.ngOnInit();
  }

  /** Timers stand still while the app is paused. It may come back to no network at all. */
  protected override onResume(): void {
    this.startOver();
  }

  /** So they do while the device sleeps, of which only the new connection tells. */
  protected override onConnectionReady(): void {
    this.startOver();
  }

  protected override onDestroy(): void {
    this.ticking?.unsubscribe();
  }

  private startOver(): void {
    this.timerFinished.emit();
    this.initializeTimer();
  }

  private initializeTimer(): void {
    this.ticking?.unsubscribe();
    this.ticking = ticksOf(this.ring(), this.setup[this.fillMode()]()).subscribe((tick) => {
      this.tick.set(tick || NO_TICK);
      if (!tick) this.timerFinished.emit();
    });
  }
}
