import type { ChartMode } from '../../ground/enums';
import type { MotionEvent } from '../../ground/motion-event';
import type { ChartEnvironment } from '../../model/environment';
import type { Cursors } from '../cursors';
import type { Panes } from '../panes/layout';
import type { Redraw } from '../picture';

/** What gestures find on a chart, and what they may change there. */
export interface GestureChart extends Panes {
  readonly environment: ChartEnvironment;
  readonly mode: ChartMode;
  readonly cursors: Cursors;
  readonly picture: Redraw;
  setChartMode(mode: ChartMode): void;
}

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
