import type { MotionEvent } from './motion-event';

/** What pointers do in a mode of the chart; what a mode leaves out does nothing there. */
export interface Gestures {
  press?(event: MotionEvent): void;
  /** With a button or a finger down. */
  move?(event: MotionEvent, before: MotionEvent): void;
  /** The mouse, without a button. */
  hover?(event: MotionEvent): void;
  /** The release of a pointer that moved. */
  drop?(event: MotionEvent): void;
  /** The release of a pointer that stayed where it was; true when that was all it meant. */
  tap?(event: MotionEvent): boolean;
  /** At each press and each click: what a pointer took hold of and never dropped goes back. */
  letGo?(): void;
  /** The system took the fingers away: nothing comes of what they began. */
  cancel?(event: MotionEvent): void;
}
