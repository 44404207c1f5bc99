import { Directive, ElementRef, effect, inject, input, output } from '@angular/core';
import { stopEvent } from '@core/stop-event';

const ALL = ['click', 'mousedown', 'touchdown', 'touchmove', 'touchstart'];

/** For an icon inside a field: a tap on it neither moves the cursor nor reaches what lies under it. */
@Directive({
  // eslint-disable-next-line @angular-eslint/directive-selector
  selector: '[suppressEvents]',
  host: { '(touchend)': 'endTouch($event)', '(mouseup)': 'click.emit($event)' },
})
export class SuppressEventsDirective {
  /** The names of the events to swallow; nothing or "all" for every one that a tap brings. */
  readonly suppressEvents = input<string | readonly string[] | null>(null);
  // eslint-disable-next-line @angular-eslint/no-output-native -- stands in for the click that is swallowed
  readonly click = output<TouchEvent | MouseEvent>();

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    effect((onCleanup) => {
      const names = this.suppressEvents() ?? 'all';
      const swallow = (event: Event) => this.swallow(event);
      for (const name of names === 'all' ? ALL : [names].flat()) {
        host.addEventListener(name, swallow, { capture: true, passive: false });
        onCleanup(() => host.removeEventListener(name, swallow, { capture: true }));
      }
    });
  }

  protected endTouch(event: TouchEvent): void {
    event.preventDefault();
    event.stopPropagation();
    this.click.emit(event);
  }

  private swallow(event: Event): void {
    // a click by key brings no mouse event in its place
    const byKey = event.type === 'click' && (event as MouseEvent).detail === 0;
    if (!byKey) stopEvent(event);
  }
}
