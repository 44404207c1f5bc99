/*
 * Turns the scroll events of one element into the direction and bottom position that
 * GlobalScrollService shares with others, such as the tab bar, and into the directive's own
 * outputs. Listening starts after the first render, and onScroll updates the service at once. The
 * outputs follow from the second event of a burst on, and end with NONE after a second of rest.
 */
import {
  DestroyRef,
  Directive,
  ElementRef,
  afterNextRender,
  booleanAttribute,
  inject,
  input,
  output,
} from '@angular/core';
import { GlobalScrollService, ScrollDirection } from './global-scroll.service';

/** So close to the end that the tab bar covers the rest. */
const BOTTOM_MARGIN = 88;
const SETTLE_MS = 1000;

/** Reports how its element scrolls. */
@Directive({
  selector: '[kxScroll]',
  host: { class: 'kx-scroll', '[class.kx-scroll-virtual]': 'kxScrollVirtual()' },
})
export class ScrollDirective {
  readonly kxScrollEnabled = input(true);
  /** A list that draws only its visible rows knows its bottom better than this. */
  readonly kxScrollVirtual = input(false, { transform: booleanAttribute });
  readonly scrollEvent = output<ScrollDirection>();
  /** Pixels from the top. */
  readonly scrollOffset = output<number>();

  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly scrolling = inject(GlobalScrollService);
  private offset = 0;
  private settling?: ReturnType<typeof setTimeout> | undefined;

  constructor() {
    const handler = () => this.onScroll();
    afterNextRender(() => {
      if (!this.kxScrollEnabled()) return;
      this.element.addEventListener('scroll', handler);
      this.scrolling.addListener(this.element, handler);
    });
    inject(DestroyRef).onDestroy(() => {
      clearTimeout(this.settling);
      this.scrolling.removeListener(this.element);
      // If AFTER stayed set, the tab bar could remain hidden on the next page. A disabled
      // directive leaves the shared direction as it is.
      if (this.kxScrollEnabled()) this.scrolling.setScrollDirection(ScrollDirection.NONE);
    });
  }

  private onScroll(): void {
    const { scrollTop } = this.element;
    const direction = scrollTop > this.offset ? ScrollDirection.AFTER : ScrollDirection.BEFORE;
    // Clamped, because an elastic bounce above the top gives negative values: going from -20 back
    // to -5 compares with 0 and stays BEFORE.
    this.offset = Math.max(scrollTop, 0);
    this.scrolling.setScrollDirection(direction);
    this.scrolling.setBottomPosition(!this.kxScrollVirtual() && this.isAtBottom());

    if (this.settling !== undefined) {
      clearTimeout(this.settling);
      this.report(direction);
    }
    this.settling = setTimeout(() => {
      this.settling = undefined;
      // The service keeps the last direction while the outputs get NONE, so a pause in reading
      // down doesn't bring the tab bar back.
      this.scrolling.setScrollDirection(direction);
      this.report(ScrollDirection.NONE);
    }, SETTLE_MS);
  }

  private isAtBottom(): boolean {
    const { scrollTop, scrollHeight, clientHeight } = this.element;
    // With 2000 pixels of content in a box of 600, the end begins at 2000 - 600 - 88 = 1312;
    // content that fits its box counts as at the end even at 0.
    return scrollTop >= scrollHeight - clientHeight - BOTTOM_MARGIN;
  }

  private report(direction: ScrollDirection): void {
    this.scrollEvent.emit(direction);
    this.scrollOffset.emit(this.offset);
  }
}
