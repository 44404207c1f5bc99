/** The drawings of one pane. */
export class TALayer {
  /** Drops a drawing whose anchors are not all placed. */
  cancelDrawing(): void {}

  /** Deselects all drawings, unless one is being placed. */
  stopDrawing(): void {}

  /** The bars moved to other indexes. */
  shiftBars(_change: number): void {}
}
