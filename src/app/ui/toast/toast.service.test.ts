/*
 * Drives the service through showMessage and reads the toasts that it puts into the page's body.
 * Time is faked, so a test steps through the 3000 milliseconds a toast stays and the 400 it takes
 * to leave. Rendering happens only when a helper asks for it.
 */
import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import type { ToastData } from './toast-data';
import { ToastService } from './toast.service';

describe('ToastService', () => {
  beforeEach(() => void vi.useFakeTimers());
  afterEach(() => void vi.useRealTimers());

  const show = (...summaries: string[]) =>
    summaries.forEach((summary) => raise({ severity: 'info', summary }));
  const raise = (payload: ToastData) => TestBed.inject(ToastService).showMessage({ payload });

  function boxes(): HTMLElement[] {
    // The service attaches its stack to the application, so a tick of the application renders it.
    TestBed.inject(ApplicationRef).tick();
    return [...document.querySelectorAll<HTMLElement>('kx-toast .ui-toast-message')];
  }
  const texts = () => boxes().map((box) => box.querySelector('.ui-toast-summary')?.textContent);
  const pass = (milliseconds: number) => {
    // A toast starts its timer after its first render, so what is new must be rendered before time
    // moves on.
    boxes();
    vi.advanceTimersByTime(milliseconds);
  };

  it('shows four at once and the next four when all of them have gone', () => {
    show('1', '2', '3', '4', '5', '6');
    expect(texts()).toEqual(['1', '2', '3', '4']);
    boxes()[0]!.click();
    pass(400);
    expect(texts()).toEqual(['2', '3', '4']);
    // 400 + 2600 = 3000, when the other three run out; 400 more and they are gone, which lets in 5
    // and 6.
    pass(2600);
    pass(400);
    expect(texts()).toEqual(['5', '6']);
  });

  it('drops what is raised in silence, and remembers one level of it', () => {
    const toasts = TestBed.inject(ToastService);
    toasts.SilentToast = true;
    show('lost');
    toasts.SilentToast = false;
    show('heard');
    // Setting silence to false had stored true as the previous mode, so the rollback makes it
    // silent again.
    toasts.rollbackSilentMode();
    show('lost again');
    // An aborted signal among the awaited lifts the silence; the one that is not aborted does not,
    // as the last toast shows.
    const left = AbortSignal.abort();
    toasts.awaited.add(left).add(new AbortController().signal);
    show('awaited elsewhere');
    toasts.awaited.delete(left);
    show('lost too');
    expect(texts()).toEqual(['heard', 'awaited elsewhere']);
  });

  it('tells an outcome in any case, and lets it hold up nothing', () => {
    const toasts = TestBed.inject(ToastService);
    const tell = (summary: string) =>
      toasts.showMessage({ payload: { severity: 'error', summary, sticky: true }, isOutcome: true });
    show('1', '2', '3', '4', '5');
    toasts.SilentToast = true;
    tell('refused');
    toasts.SilentToast = false;
    expect(texts()).toEqual(['1', '2', '3', '4', 'refused']);
    pass(3000);
    pass(400);
    // The outcome has no timer and does not count among the four, so 5 moves up beside it.
    expect(texts()).toEqual(['refused', '5']);
    toasts.dropOutcomes();
    expect(texts()).toEqual(['5']);
  });

  it.each([
    [false, true],
    [true, false],
  ])('tells a refusal once, whichever of its two messages comes first (%s, %s)', (...messages) => {
    const toasts = TestBed.inject(ToastService);
    const tell = (refusedOrder: string, isOutcome: boolean) =>
      toasts.showMessage({
        payload: { severity: 'error', summary: `${isOutcome}`, refusedOrder },
        isOutcome,
      });
    // An outcome of another order, which the messages about order 2 must leave in place.
    tell('1', true);
    for (const isOutcome of messages) tell('2', isOutcome);
    // The summary holds the outcome flag: a notification that came first is replaced, one that
    // comes later is dropped.
    expect(texts()).toEqual(['true', 'true']);
  });

  it('keeps a sticky toast until it is tapped', () => {
    raise({ severity: 'error', summary: '', detail: 'No money', sticky: true });
    pass(60000);
    expect(boxes().map((box) => box.textContent.trim())).toEqual(['No money']);
    boxes()[0]!.click();
    pass(400);
    expect(boxes()).toEqual([]);
  });
});
