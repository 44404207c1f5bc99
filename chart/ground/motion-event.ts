import { px } from './draw/constants';
import type { Point } from './draw/geometry';

export interface MotionPointer {
  /** 0 for the mouse; a finger keeps its number while it is down. */
  readonly id: number;
  readonly x: number;
  readonly y: number;
}

export enum MouseButton {
  LEFT = 1,
  RIGHT = 2,
  MIDDLE = 4,
}

/** What the mouse or fingers did. Positions are device pixels from the canvas's top left corner. */
export interface MotionEvent {
  readonly isTouch: boolean;
  /** The left one for fingers. */
  readonly button: MouseButton;
  /** All that are down; after a release those that were lifted. */
  readonly pointers: readonly MotionPointer[];
  /** Where the first pointer is. */
  readonly x: number;
  readonly y: number;
  /** How far two fingers are apart, in CSS pixels; 0 without a second one. */
  readonly pinchDistance: number;
  /** Where the first pointer is in the window, in CSS pixels. */
  readonly clientX: number;
  readonly clientY: number;
  /** Milliseconds, as frames count them. */
  readonly time: number;
}

/** How far from its target a pointer may be, in device pixels. */
export function toleranceOf({ isTouch }: MotionEvent): number {
  return isTouch ? 5 : 1;
}

/** How far a pointer may stray before a press is a drag. A finger trembles more than a mouse. */
export function slopOf({ isTouch }: MotionEvent): number {
  return isTouch ? px(5) : 5;
}

/** How far the first pointer came since the event before; nowhere when that was about others. */
export function way({ pointers: [pointer] }: MotionEvent, before: MotionEvent): Point {
  const { x, y } = before.pointers.find(({ id }) => id === pointer.id) ?? pointer;
  return { x: pointer.x - x, y: pointer.y - y };
}
