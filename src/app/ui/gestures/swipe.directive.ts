import { DestroyRef, Directive, ElementRef, afterNextRender, inject, input, output } from '@angular/core';
import { type Gesture, createGesture } from '@ionic/core/components';

export enum SwipeDirection {
  HORIZONTAL = 'x',
  VERTICAL = 'y',
}

export interface SwipeEnd {
  /** False when the way was shorter than the threshold. */
  success: boolean;
  endDirection: 'left' | 'right' | 'up' | 'down';
}

let gestures = 0;

/** Reports each finished swipe on the element inside the host that the selector finds, or on the host itself. */
@Directive({ selector: '[kxSwipe]' })
export class SwipeDirective {
  readonly kxSwipe = input('');
  readonly kxSwipeDirection = input(SwipeDirection.HORIZONTAL);
  /** Pixels. */
  readonly kxSwipeThreshold = input(0);
  readonly kxSwipePriority = input<number>();
  readonly kxSwipeCompleted = output<SwipeEnd>();

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  constructor() {
    let gesture: Gesture | undefined;
    afterNextRender(() => {
      gesture = this.createGesture();
      gesture.enable();
    });
    inject(DestroyRef).onDestroy(() => gesture?.destroy());
  }

  private createGesture(): Gesture {
    const selector = this.kxSwipe();
    const priority = this.kxSwipePriority();
    return createGesture({
      el: (selector && this.host.querySelector(selector)) || this.host,
      gestureName: `gesture-${++gestures}`,
      direction: this.kxSwipeDirection(),
      disableScroll: true,
      ...(priority === undefined ? {} : { gesturePriority: priority }),
      onEnd: ({ deltaX, deltaY }) => this.end(deltaX, deltaY),
    });
  }

  private end(deltaX: number, deltaY: number): void {
    const threshold = this.kxSwipeThreshold();
    const horizontal = this.kxSwipeDirection() === SwipeDirection.HORIZONTAL;
    const way = horizontal ? deltaX : deltaY;
    const [back, forth] = horizontal ? (['left', 'right'] as const) : (['up', 'down'] as const);
    this.kxSwipeCompleted.emit({
      success: !threshold || Math.abs(way) > threshold,
      endDirection: way > 0 ? forth : back,
    });
  }
}
