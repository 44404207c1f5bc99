/*
 * Tests two button directives by clicking real buttons in small host components. The first test
 * settles promises by hand to see when a button takes taps again. The second moves a fake clock,
 * once together with its timers and once without them.
 */
import { Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { ProcessingActionDirective } from './processing-action.directive';
import { SelfDisableDirective } from './self-disable.directive';

it('kxProcessingAction runs once until its promise settles, well or badly', async () => {
  let settle = { resolve: () => {}, reject: (_: Error) => {} };
  // Each call puts the handles of its own promise into `settle`, so the test always settles the
  // latest one.
  const action = vi.fn((_: number) => new Promise<void>((resolve, reject) => (settle = { resolve, reject })));
  @Component({
    imports: [ProcessingActionDirective],
    template: `<button [kxProcessingAction]="action" [kxProcessingData]="7">Go</button>`,
  })
  class Host {
    readonly action = action;
  }
  // the failure itself goes to whoever watches the whole app
  const ignore = () => {};
  process.on('unhandledRejection', ignore);
  const fixture = TestBed.createComponent(Host);
  await fixture.whenStable();
  const button = (fixture.nativeElement as HTMLElement).querySelector('button')!;

  button.click();
  button.click();
  // The second click came while the promise was pending: one call, with the bound 7 as its data.
  expect(action.mock.calls).toEqual([[7]]);
  expect(button.classList).toContain('pointer-events-none');
  settle.reject(new Error('no'));
  // The class goes in a later microtask, after the rejection has passed through the `await` in
  // `run`, hence the wait.
  await vi.waitFor(() => expect(button.classList).not.toContain('pointer-events-none'));
  button.click();
  expect(action).toHaveBeenCalledTimes(2);
  settle.resolve();
  process.off('unhandledRejection', ignore);
});

it('kxSelfDisable counts down and starts again with another tap', () => {
  vi.useFakeTimers();
  const left: number[] = [];
  @Component({
    imports: [SelfDisableDirective],
    template: `<button [kxSelfDisable]="3" (kxSelfDisableTimer)="left.push($event)">Send</button>`,
  })
  class Host {
    readonly left = left;
  }
  const fixture = TestBed.createComponent(Host);
  // Runs the render after which the directive enables the button.
  TestBed.tick();
  const button = (fixture.nativeElement as HTMLElement).querySelector('button')!;
  expect(button.disabled).toBe(false);
  button.click();
  vi.advanceTimersByTime(1999);
  // With 3 the end is set two seconds after the tap. The ticks at 0 and 1000 ms give 2 and 1, and
  // at 1999 ms the button is still disabled.
  expect([left, button.disabled]).toEqual([[2, 1], true]);
  vi.advanceTimersByTime(1);
  expect([left, button.disabled]).toEqual([[2, 1, 0], false]);

  // Emptied in place, because the host component pushes into this same array.
  left.length = 0;
  button.click();
  // Fires the first tick, which gives 2, before the clock jumps.
  vi.advanceTimersByTime(0);
  // the app was out of sight, and its timers stood still
  vi.setSystemTime(Date.now() + 60_000);
  // The next tick finds the end long past. The negative rest is raised to 0, so the count ends at
  // once and skips 1.
  vi.advanceTimersByTime(1000);
  expect([left, button.disabled]).toEqual([[2, 0], false]);
  vi.useRealTimers();
});
