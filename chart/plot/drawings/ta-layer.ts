import type { Point } from '../../ground/draw/geometry';
import { HitTestMode } from '../../ground/enums';
import type { MotionEvent } from '../../ground/motion-event';

export enum TAMode {
  IDLE,
  HOVER,
  SELECTED,
  /** Held by a pointer. */
  MANIPULATING,
  /** Not all anchors are placed. */
  DRAWING,
}

export interface TAObject {
  readonly id: string;
  /** The tool's, such as "ta_line". */
  readonly name: string;
  readonly mode: TAMode;
  setMode(mode: TAMode): void;
  setAnchorsMode(mode: TAMode): void;
}

export interface HitTestResult {
  readonly kind: HitTestMode;
  /** None without a hit. */
  readonly object: TAObject | null;
}

export const NO_HIT: HitTestResult = { kind: HitTestMode.CHART_HT_NONE, object: null };

/** The drawings of one pane: none, as the engine has no tools to make them with. */
export class TALayer {
  /** In the order in which they are drawn. */
  readonly objects: readonly TAObject[] = [];
  /** The one whose anchors are being placed. */
  readonly placingObject: TAObject | null = null;

  /** The nearest drawing within so many pixels. */
  hitTest(_point: Point, _tolerance: number): HitTestResult {
    return NO_HIT;
  }

  /** Begins a drawing in `CHART_MODE_DRAW`, else takes hold of the one there; false when there is none. */
  touchBegan(_event: MotionEvent): boolean {
    return false;
  }

  /** Moves what the pointers hold. */
  dragTo(_event: MotionEvent): boolean {
    return false;
  }

  /** The anchor that comes next follows the pointer. */
  moveWhilePlacing(_event: MotionEvent): boolean {
    return false;
  }

  /** Lets go, or places an anchor; false when the pointers held nothing. */
  touchEnded(_event: MotionEvent): boolean {
    return false;
  }

  /** Forgets what the pointers hold, unless a drawing is being placed. */
  clearTouches(): void {}

  /** Drops a drawing whose anchors are not all placed. */
  cancelDrawing(): void {}

  /** Unless a drawing is being placed. */
  deselectAll(): void {}

  removeObject(_object: TAObject): void {}

  /** False when none was selected. */
  removeSelected(): boolean {
    return false;
  }

  /** The buttons beside the selected drawing go after the current event. */
  hideTouchControlsLater(): void {}

  isInTouchControls(_element: Node): boolean {
    return false;
  }

  /** The bars moved to other indexes. */
  shiftBars(_change: number): void {}
}
