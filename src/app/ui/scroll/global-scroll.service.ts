import { Injectable } from '@angular/core';
import { BehaviorSubject, type Observable } from 'rxjs';

export enum ScrollDirection {
  /** Towards the top. */
  BEFORE = 'BEFORE',
  /** Towards the bottom. */
  AFTER = 'AFTER',
  NONE = 'NONE',
}

/** How the page in view scrolls; the tab bar makes room while the client reads on. */
@Injectable({ providedIn: 'root' })
export class GlobalScrollService {
  private readonly direction = new BehaviorSubject(ScrollDirection.NONE);
  private readonly bottomReached = new BehaviorSubject(true);
  private readonly scrollListeners = new Map<string, { element: HTMLElement; handler: () => void }>();

  getScrollDirectionObs(): Observable<ScrollDirection> {
    return this.direction.asObservable();
  }

  getBottomReachedObs(): Observable<boolean> {
    return this.bottomReached.asObservable();
  }

  setScrollDirection(direction: ScrollDirection): void {
    this.direction.next(direction);
  }

  setBottomPosition(reached: boolean): void {
    this.bottomReached.next(reached);
  }

  /** Remembers a listener by its element's id; elements without one share a place. */
  addListener(element: HTMLElement, handler: () => void): void {
    this.scrollListeners.set(element.id, { element, handler });
  }

  /** Another element may have taken its place. */
  removeListener(element: HTMLElement): void {
    if (this.scrollListeners.get(element.id)?.element === element) this.scrollListeners.delete(element.id);
  }

  /** For a screen that scrolls by itself and must not be taken for the client. */
  disableListeners(): void {
    this.scrollListeners.forEach(({ element, handler }) => element.removeEventListener('scroll', handler));
  }

  enableListeners(): void {
    this.scrollListeners.forEach(({ element, handler }) => element.addEventListener('scroll', handler));
  }
}
